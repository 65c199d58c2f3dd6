import { resolveObjectURL } from "node:buffer";
import { afterAll, expect, test } from "vitest";
import { config } from "../kvw/source/services/config";
import { start } from "../sandbox/start";
import { client } from "../sandbox/testing";

/** Auto-fill finds a whole team for the money in every sport of the sample data. */

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { signIn } = client(services);

/** Runs a worker's script here: Node has no workers for scripts of a page. */
class LocalWorker extends EventTarget {
	#answer = (_event: { data: unknown }) => {};
	#script: Promise<void>;

	constructor(address: string) {
		super();
		this.#script = this.#run(address);
	}

	async #run(address: string) {
		// Takes the place of the worker's `addEventListener`. The name of the event is ignored,
		// and a later listener replaces an earlier one.
		const listen = (_name: string, answer: (event: object) => void) => {
			this.#answer = answer;
		};
		const reply = (data: object) =>
			this.dispatchEvent(new MessageEvent("message", { data }));
		const script = await resolveObjectURL(address)?.text();
		// The two parameters shadow the globals of the same names, so the script's bare calls
		// reach `listen` and `reply`. If the address has no blob, an empty script runs and no
		// message is ever answered.
		new Function("addEventListener", "postMessage", script ?? "")(
			listen,
			reply,
		);
	}

	async postMessage(data: unknown) {
		// The script must have registered its listener first; an earlier message would go to the
		// empty `#answer` and be lost.
		await this.#script;
		this.#answer({ data });
	}

	terminate() {}
}

// Record classes take the addresses when they load.
Object.assign(config, {
	root: services.game,
	paymentUrl: services.wallet,
	authUrl: services.auth,
	whiteLabel: "kelvane",
	token: await signIn("marcus"),
});
Object.assign(globalThis, { Worker: LocalWorker });
const { Tournament } = await import("../kvw/source/models");
const { newDraft } = await import(
	"../kvw/source/organisms/team-creation/draft"
);
const { default: autocomplete } = await import(
	"../kvw/source/services/autocomplete"
);
const { seat } = await import("../kvw/source/services/teams/seating");

/**
 * Keeps the first waiting tournament of each game type, so every type is tested once.
 */
const next = new Map<string, number>();
for (const { gameType, id } of services.world.game.tournaments.filter(
	(one) => one.status === "waiting",
))
	if (!next.has(gameType)) next.set(gameType, id);

test.each([...next])("%s", async (_, id) => {
	const { tournament } = await Tournament.load(id);
	if (!tournament) throw new Error("lost");
	const { gameweek, lineUp } = newDraft(tournament);
	// Who is captain isn't asked here.
	lineUp.captains = 0;
	const engine = autocomplete(gameweek);
	const answer = await engine.players;
	const { realTeamMemberships = [] } = answer;
	const members = new Map(
		realTeamMemberships.map((member) => [member.realPlayerId, member]),
	);

	const expectTeam = async () => {
		const picks = lineUp.fantasyPlayers.filter((pick) => !pick.$isVolatile);
		// Loops over a copy, because removing picks may change the list underneath. Only the
		// proposals of the last press go; the picks by hand stay.
		for (const pick of [...lineUp.fantasyPlayers])
			if (pick.$isVolatile) pick.remove();
		const ids = await engine.autocomplete();
		// Ids without a known membership are dropped here, which would leave a gap and show in the
		// status below.
		seat(
			lineUp,
			ids.flatMap((one) => members.get(one) ?? []),
		);
		expect(lineUp.status).toBe("ready");
		expect(lineUp.fantasyPlayers).toEqual(expect.arrayContaining(picks));
	};

	// The two cheapest players are picked by hand, so that the money still suffices for the rest.
	const [first, second] = engine
		.filter(answer)
		.toSorted((a, b) => engine.price(a) - engine.price(b));
	for (const player of [first, second]) if (player) lineUp.add(player);
	for (let press = 0; press < 10; press++) {
		await expectTeam();
		expect(gameweek.budget).toBeGreaterThanOrEqual(0);
	}

	// Down to where the money buys hardly any team.
	let cheapest = gameweek.totalCost;
	// Each round offers 0.1 less than the last team cost: after a team for 50 there is 49.9. A
	// team within that is cheaper again, and the first one beyond it ends the loop. Even that team
	// has to be complete.
	while (gameweek.budget >= 0) {
		cheapest = gameweek.totalCost;
		gameweek.funds = cheapest - 0.1;
		await expectTeam();
	}
	// `cheapest` is still the cost of the last team that could be paid, so with one more to spend
	// every press has to stay within the funds.
	gameweek.funds = cheapest + 1;
	for (let press = 0; press < 10; press++) {
		await expectTeam();
		expect(gameweek.budget).toBeGreaterThanOrEqual(0);
	}
});
