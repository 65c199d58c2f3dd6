/*
 * Checks which state each round of a wildcard shows and when its button is off. `show` builds a
 * team, a rival and a wildcard in the model, places the table and returns a reader of the dots
 * with the button. The last test holds back the server's answer to look at the table before and
 * after a refusal.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/wildcards.json";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { entry } from "../../lib/testing/entry";
import { Gameweek } from "../../models/gameweek";
import { Wildcard } from "../../models/wildcard";
import { WildcardActivation } from "../../models/wildcard-activation";
import type { Wildcards } from "./wildcards";
import "./wildcards";

beforeAll(() => useTexts({ wildcards: texts }));

/**
 * Shared by all records made here and never reset, so that no two cases use the same id.
 */
let ids = 500;

/** A wildcard for the rounds after 3 up to 6, which the team may have played, as another one has. */
async function show(current: number | undefined, played?: number) {
	const team = entry({ rounds: [1, 2, 3, 4, 5, 6, 7] });
	const rival = entry();
	const { fantasyTeamId, tournamentId } = team;
	const round = (gameweek: number, fantasyTeam = fantasyTeamId) =>
		Gameweek.create({
			id: ids++,
			gameweek,
			fantasyTeamId: fantasyTeam,
			tournamentId,
		}).id;
	const wildcardId = Wildcard.create({
		id: ids++,
		tournamentId,
		fromGameweek: 3,
		toGameweek: 6,
	}).id;
	const play = (gameweekId: number) =>
		WildcardActivation.create({ id: ids++, wildcardId, gameweekId });
	// The rival's activation in round 4 must not count for this team.
	play(round(4, rival.fantasyTeamId));
	// The team's own round 5 has to exist even when nothing was played: `activate` looks for the
	// current round among the team's gameweeks and gives up without it.
	const now = round(5);
	// Round 5 is there already, so it is used again rather than created twice.
	if (played) play(played === 5 ? now : round(played));
	const table = await place<Wildcards>(
		`<kv-wildcards gameweek="${team.id}" ${current ? `current-round="${current}"` : ""}></kv-wildcards>`,
	);
	await frames();
	const root = table.shadowRoot as ShadowRoot;
	// The second class of a dot is its state, of which the first letter is kept; a dot without a
	// state gives "-".
	const states = () =>
		[...root.querySelectorAll(".round .dot")]
			.map(({ classList }) => classList[1]?.[0] ?? "-")
			.join("");
	const button = root.querySelector("kv-button");
	return { states, button };
}

// A letter for each round: valid, activated, expired.
test.each([
	[5, undefined, "---evv-", false],
	[5, 5, "---ea--", true],
	[7, undefined, "---eee-", true],
	[undefined, undefined, "---eeee", true],
	[6, 4, "---ae--", true],
])("in round %s, played in %s: %s", async (current, played, all, isOff) => {
	// For current round 6 and a wildcard played in 4: rounds 1 to 3 come too early, 4 is
	// activated, 5 is past and expired, and 6 shows nothing because the wildcard is already used.
	// That gives "---ae--".
	const { button, states } = await show(current, played);
	expect(states()).toBe(all);
	expect(button?.disabled).toBe(isOff);
});

test("a wildcard counts at once, and is taken back when refused", async () => {
	const { button, states } = await show(5);
	const errors = vi.spyOn(console, "error").mockReturnValue();
	let refuse = () => {};
	// The promise stays open until `refuse` is called, which leaves time to see the activation
	// that isn't stored yet.
	server.reply = () =>
		new Promise((resolve) => {
			refuse = () => resolve(Response.json({ message: "no" }, { status: 422 }));
		});
	button?.click();
	await expect.poll(states).toBe("---ea--");
	expect(button?.disabled).toBe(true);
	refuse();
	await expect.poll(states).toBe("---evv-");
	// The refusal is caught in `activate` and logged, so it doesn't escape as a rejection.
	expect(errors).toHaveBeenCalledOnce();
	errors.mockRestore();
});
