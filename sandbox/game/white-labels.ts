/*
 * Keeps the brands, tells a caller which one he is using, and counts the open tournaments for the
 * front page. The seed creates one network with two brands in it.
 */
import { resource } from "../frame/part";
import { isInvited } from "./lobby";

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
	seed({ game }) {
		// The network comes first because both brands need its id.
		const { id: networkId } = game.networks.add({ id: 1, name: "Main" });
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
			networkId,
			locales: ["en", "no"],
			defaults,
		});
		game.whiteLabels.add({
			id: 2,
			name: "brisvel",
			label: "Brisvel",
			networkId,
			locales: ["en", "no"],
			defaults,
		});
	},
	calls: {
		// For anybody but an administrator the spread of false adds nothing, so he gets his own
		// brand alone.
		GET: (call) => {
			const { whiteLabels, networks } = call.world.game;
			return {
				whiteLabel: call.whiteLabel,
				...(call.is("admin") && {
					whiteLabels: whiteLabels.all(),
					networks: networks.all(),
				}),
			};
		},
		/** Figures for the front page. */
		"GET stats": (call) => {
			// The caller is passed to `isInvited`, so the figures can differ from one caller to
			// the next.
			const open = call.world.game.tournaments.filter(
				(one) => one.status === "waiting" && isInvited(call, one),
			);
			// The sum is rounded, not its parts: pools of 10.4 and 10.4 make 21, where rounding
			// each would give 20.
			const pools = open.map((one) => one.prizePoolAmount);
			return {
				tournamentsCount: open.length,
				prizePool: Math.round(pools.reduce((sum, pool) => sum + pool, 0)),
			};
		},
	},
});
