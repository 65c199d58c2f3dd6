import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";

/** An affiliate's campaign, which brings visitors by its code. */
export interface Campaign {
	id: number;
	/** The affiliate. */
	userId: number;
	name: string;
	code: string;
	/** [threshold, per cent] */
	ladder: [number, number][];
	minimumCommission: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		campaigns: Campaign;
	}
}

export default resource({
	api: "wallet",
	name: "campaigns",
	seed({ wallet }) {
		wallet.campaigns.add({
			id: 15,
			userId: 13,
			name: "Spring",
			code: "spring",
			ladder: [
				[0, 5],
				[1000, 7],
			],
			minimumCommission: 5,
		});
	},
	calls: {
		/** For any visitor, who learns nothing of the affiliate and his terms. */
		"GET code": ({ world, query }) => {
			const { id, name, code } =
				world.wallet.campaigns.find((one) => one.code === query.code) ??
				refuse("campaign.not_found", {}, 404);
			return { campaign: { id, name, code } };
		},
		GET: (call) => {
			call.only("admin", "affiliate");
			const all = call.world.wallet.campaigns.all();
			const { id } = call.payer();
			return call.named({
				campaigns: call.is("admin")
					? all
					: all.filter((campaign) => campaign.userId === id),
			});
		},
	},
});
