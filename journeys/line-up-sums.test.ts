/*
 * Edits a seeded team four times in each of two sports, with the client's own model classes
 * talking to started services. Before every save it reads the budget and penalty that the models
 * have worked out, and then expects the answer to hold the same sums. Each edit loads the team
 * afresh, so it builds on what the former one has saved.
 */
import { afterAll, expect, test } from "vitest";
import { config } from "../kvw/source/services/config";
import { start } from "../sandbox/start";
import { client } from "../sandbox/testing";

/** What the client works out while somebody edits an entry is what the services charge for it. */

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { signIn } = client(services);

// Record classes take the addresses when they load.
Object.assign(config, {
	root: services.game,
	paymentUrl: services.wallet,
	authUrl: services.auth,
	whiteLabel: "kelvane",
	token: await signIn("marcus"),
});
/**
 * A static import would be hoisted above the assignment, and the classes would load before config
 * has its addresses.
 */
const { FantasyTeam, RealPlayer } = await import("../kvw/source/models");

/** What a team that is to be edited comes with. */
interface Terms {
	initialPrices: { realPlayerId: number; price: number }[];
	initialRound: number;
}

test.each(["football", "cricket"])(
	"budget, free transfers and penalties agree over several edits: %s",
	async (sport) => {
		const { tournaments, fantasyTeams } = services.world.game;
		const classic = tournaments.find(
			(one) => one.name === "Season Classic" && one.gameType === sport,
		);
		const { id = 0 } =
			fantasyTeams
				.where("userId", 3)
				.find((one) => one.tournamentId === classic?.id) ?? {};
		const { realTeamMemberships = [] } = await RealPlayer.load({
			tournament_id: classic?.id,
		});
		const random = services.world.random("transfers");

		for (const count of [1, 2, 1, 3]) {
			const answer = await FantasyTeam.load(id, {
				round: "editable",
				context: "edit",
			});
			const { fantasyTeam: team, gameweek, fantasyPlayerCollection } = answer;
			if (!team || !gameweek || !fantasyPlayerCollection)
				throw new Error("lost");
			const { initialPrices, initialRound } = answer as unknown as Terms;
			gameweek.initialPrices = Object.fromEntries(
				initialPrices.map(({ realPlayerId, price }) => [realPlayerId, price]),
			);
			gameweek.initialRound = initialRound;
			// The saved funds are what the line-up has left over, so its cost is added back. With
			// 5 left and a cost of 95 this is 100, and budget has to be 5 again before anything is
			// transferred.
			gameweek.funds = Number(team.funds) + gameweek.seasonCost;
			expect(gameweek.budget).toBe(team.funds);

			const transfers: number[][] = [];
			while (transfers.length < count) {
				const sold = random.pick(fantasyPlayerCollection.fantasyPlayers);
				const { realPlayerId, position, benchPosition, captaincy } = sold;
				// Somebody bought in this edit isn't sold again: another draw follows, and the
				// count stays as it is.
				if (transfers.some(([, bought]) => bought === realPlayerId)) continue;
				// The place must be free before the candidates are filtered, as playerCanBeAdded
				// judges the collection as it stands.
				sold.remove();
				const bought = random.pick(
					realTeamMemberships.filter(
						(member) =>
							member.position === position &&
							member.realPlayerId !== realPlayerId &&
							fantasyPlayerCollection.playerCanBeAdded(member) &&
							gameweek.taxed(member) <= gameweek.budget,
					),
				);
				const pick = fantasyPlayerCollection.add(bought, benchPosition);
				if (pick) pick.captaincy = captaincy;
				transfers.push([realPlayerId, bought.realPlayerId]);
			}
			expect(fantasyPlayerCollection.status).toBe("ready");
			// Both are read before the save. A penalty of 4 and a cost of 8 must come back as 12.
			const { budget, penalty } = gameweek;
			const cost = gameweek.calculateTransferPenalty(count);
			const saved = await team.save({
				transfers,
				fantasyPlayerCollection: {
					...fantasyPlayerCollection.toJSON(),
					fantasyPlayersAttributes: fantasyPlayerCollection.fantasyPlayers,
				},
				round: gameweek.gameweek,
			});
			expect(saved.fantasyTeam?.funds).toBe(budget);
			expect(saved.gameweek?.penalty).toBe(penalty + cost);
		}
	},
);
