import { resource } from "../frame/part";

/** A brand: one operator's site or app. */
export interface WhiteLabel {
	id: number;
	/** The name in addresses and headers. */
	name: string;
	label?: string;
	networkId?: number;
	/** Languages offered, the first is the default. */
	locales: string[];
	defaults: object;
}

declare module "../frame/records" {
	interface GameRecords {
		whiteLabels: WhiteLabel;
	}
}

export default resource({
	api: "game",
	name: "whiteLabels",
	keys: { networkId: null },
	seed({ game }) {
		const defaults = {
			features: {
				predictionGames: { enabled: true },
				pickemGames: { enabled: true },
			},
		};
		game.whiteLabels.add({
			id: 1,
			name: "kelvane",
			label: "Kelvane",
			locales: ["en", "no"],
			defaults,
		});
		game.whiteLabels.add({
			id: 2,
			name: "brisvel",
			label: "Brisvel",
			locales: ["en", "no"],
			defaults,
		});
	},
});
