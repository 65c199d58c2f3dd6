/*
 * Places the tool row in a browser and checks which buttons it draws, what their clicks emit, when
 * it offers the quiz, and when auto-fill explains itself instead of acting. The tests steer it
 * through the shared test server's reply and the global config. The hook after each test drops the
 * cached brand and resets the config, so that a brand from one test can't answer for the next.
 */
import { afterEach, expect, test } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import {
	FantasyPlayerCollection,
	FantasyTeam,
	Tournament,
	WhiteLabel,
} from "../../models";
import { config } from "../../services/config";
import create from "./team-creation-actions";

afterEach(() => {
	WhiteLabel.clearHTTPCache();
	config.autocompleteLimit = 0;
	delete config.whiteLabel;
});

const EVENTS = [
	"reset",
	"revert",
	"saveTeam",
	"showSavedTeams",
	"sendAutocomplete",
	"toggleQuizzard",
].map((name) => `team-creation-action:${name}`);

const [SAVE, OPEN, FILL] = ["saveTeam", "showSavedTeams", "sendAutocomplete"];

test.each([
	["a new entry", -5, "", ["reset", SAVE, OPEN, FILL]],
	["a stored entry", 5, "", ["revert", SAVE, OPEN, FILL]],
	[
		"a brand without teams of one's own",
		5,
		"saved_teams_only",
		["revert", FILL],
	],
])("%s has its tools", async (_, id, privately, expected) => {
	const defaults = { private_tournaments: privately };
	// Becomes the resolver of the brand's request, so that the test decides when the brand
	// arrives.
	let answer = (_data: object) => {};
	server.reply = ({ url }) =>
		url.includes("white_labels")
			? new Promise<object>((resolve) => {
					answer = resolve;
				})
			: {};
	const team = FantasyTeam.create({ id });
	const tools = await place(
		`<kv-team-creation-actions team="${team.id}"></kv-team-creation-actions>`,
	);
	const buttons = () => [
		...(tools.shadowRoot?.querySelectorAll("kv-button") ?? []),
	];
	// The template draws no tool before the brand is there, so an unanswered request must leave
	// the row empty.
	expect(buttons()).toEqual([]);
	answer({ whiteLabel: { id: 1, defaults } });
	await expect.poll(() => buttons().length).toBeGreaterThan(0);

	const heard: string[] = [];
	for (const name of EVENTS)
		document.addEventListener(name, ({ type }) => heard.push(type), {
			once: true,
		});
	// Clicking in drawn order makes the heard events show the order of the buttons, too. The quiz
	// is in none of the cases, because hasQuiz is false without a tournament.
	for (const button of buttons()) button.click();
	await frames();
	expect(heard).toEqual(expected.map((name) => `team-creation-action:${name}`));
});

test.each([
	["football", "five_a_side", "kelvane", true],
	["golf", "golf", "kelvane", false],
	["free cycling", "cycling_vm", "kelvane", false],
	["a brand without the quiz", "five_a_side", "velmara", false],
])("the quiz of %s", (_, gameType, name, expected) => {
	const tools = create({
		tournament: Tournament.create({ gameType }),
		whiteLabel: WhiteLabel.create({ name }),
	});
	expect(tools.hasQuiz).toBe(expected);
});

test("auto-fill explains itself until there are enough picks, and at its mark", async () => {
	server.reply = () => ({ whiteLabel: { id: 1 } });
	config.whiteLabel = "sorvint";
	// One pick is fewer than 2 and brings the explanation; with two picks, 2 < 2 is false and the
	// event goes out.
	config.autocompleteLimit = 2;
	const collection = FantasyPlayerCollection.create({
		gameType: "five_a_side",
	});
	const tools = create({ collection });
	document.body.append(tools);
	let fills = 0;
	tools.addEventListener("team-creation-action:sendAutocomplete", () => {
		fills += 1;
	});
	const mark = () => tools.shadowRoot?.querySelector<HTMLElement>(".about");
	const explanation = () => document.querySelector("kv-prompt");
	// Takes the dialog away again, or the later check that no explanation shows would find the old
	// one.
	const closed = async () => {
		await expect.poll(explanation).toBeTruthy();
		for (const dialog of document.querySelectorAll("kv-modal")) dialog.remove();
	};
	await expect.poll(mark).toBeTruthy();
	const button = mark()?.closest("kv-button");

	collection.add({ realPlayerId: 1, realTeamId: 1, position: "defender" });
	button?.click();
	await closed();
	expect(fills).toBe(0);

	collection.add({ realPlayerId: 2, realTeamId: 1, position: "forward" });
	button?.click();
	expect(fills).toBe(1);
	expect(explanation()).toBeNull();

	// The mark lies inside the button, but its handler stops the click, so the count stays at 1.
	mark()?.click();
	await closed();
	expect(fills).toBe(1);
	tools.remove();
});
