import { afterEach, expect, test } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { FantasyTeam } from "../../models/fantasy-team";
import { WhiteLabel } from "../../models/white-label";
import "./team-creation-actions";

afterEach(() => WhiteLabel.clearHTTPCache());

const EVENTS = ["reset", "revert", "saveTeam"].map(
	(name) => `team-creation-action:${name}`,
);

test.each([
	["a new entry", -5, "", ["reset", "saveTeam"]],
	["a stored entry", 5, "", ["revert", "saveTeam"]],
	["a brand without teams of one's own", 5, "saved_teams_only", ["revert"]],
])("%s has its tools", async (_, id, privately, expected) => {
	const defaults = { private_tournaments: privately };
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
	expect(buttons()).toEqual([]);
	answer({ whiteLabel: { id: 1, defaults } });
	await expect.poll(() => buttons().length).toBeGreaterThan(0);

	const heard: string[] = [];
	for (const name of EVENTS)
		document.addEventListener(name, ({ type }) => heard.push(type), {
			once: true,
		});
	for (const button of buttons()) button.click();
	await frames();
	expect(heard).toEqual(expected.map((name) => `team-creation-action:${name}`));
});
