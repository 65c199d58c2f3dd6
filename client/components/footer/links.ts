import { config, type Flag } from "../../../kvw/source/services/config";

declare module "../../../kvw/source/services/config" {
	interface Configuration {
		/** Set where the footer shows payment methods, licences and warnings. */
		hidePayment?: Flag;
		/** The gaming regulator's page that confirms the operator's licence. */
		licenceUrl?: string;
		/** The gambling regulator's page about the operator. */
		registerUrl?: string;
		/** Organisations that help with gambling. */
		gamblingAwareUrl?: string;
		gamtalkUrl?: string;
		/** The site of the platform's maker. */
		makerUrl?: string;
	}
}

/** Links that don't lead to the page of their name. */
export const links: Record<string, () => string | undefined> = {
	"how-to-play": () => "/support-center/how-to-play",
	"terms-of-service": () => "/terms",
	"privacy-policy": () => "/privacy",
	mga: () => config.licenceUrl,
	"gambling-commision": () => config.registerUrl,
	"gambling-aware": () => config.gamblingAwareUrl,
	gamtalk: () => config.gamtalkUrl,
	"orrin-logo": () => config.makerUrl,
};

export const images: Record<string, { file: string; name: string }> = {
	visa: { file: "paytype_visa.png", name: "Visa" },
	mastercard: { file: "paytype_master.png", name: "Mastercard" },
	neteller: { file: "paytype_neteller.png", name: "Neteller" },
	paysafecard: { file: "paytype_paysafe.png", name: "paysafecard" },
	skrill: { file: "paytype_skrill.png", name: "Skrill" },
	dravon: { file: "lumora/dravon_logo.png", name: "Dravon" },
	mga: { file: "lumora/mga_logo.png", name: "MGA" },
	"gambling-commision": {
		file: "lumora/gambling_logo.png",
		name: "Gambling Commission",
	},
	gamtalk: { file: "gamtalk.png", name: "GamTalk" },
	"gaming-aware": { file: "gaming-aware.png", name: "Gambling Aware" },
	"orrin-logo": { file: "orrin-logo.png", name: "Orrin" },
};
