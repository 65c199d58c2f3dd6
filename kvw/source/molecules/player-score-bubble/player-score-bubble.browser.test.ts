/*
 * Checks that the legends of kv-player-score-bubble and kv-player-status-info list the right texts
 * in the right order for a sport. An empty sport stands for football in the score bubble.
 */
import { beforeAll, expect, test } from "vitest";
import dashboard from "../../../../sandbox/texts/en/dashboard.json";
import { place, useTexts } from "../../lib/testing";
import "../player-status-info/player-status-info";
import "./player-score-bubble";

beforeAll(() => useTexts({ dashboard }));

test.each([
	["score-bubble", "", "Finished, Playing, On the bench, Still to play"],
	["score-bubble", "golf", "Finished, Playing, Still to play, Didn't play"],
	["score-bubble", "cycling_vm", "Finished, Playing, Still to play"],
	["score-bubble", "horses", "Finished, Playing, Still to play"],
	["status-info", "", "Starts, Available, May start, Doubtful, Not available"],
	["status-info", "cycling_vm", "Starts, Not available, Injured or suspended"],
])("%s, %s: %s", async (name, sport, expected) => {
	const tag = `kv-player-${name}`;
	const legend = await place(`<${tag} sport="${sport}"></${tag}>`);
	const rows = [...(legend.shadowRoot?.querySelectorAll("li") ?? [])];
	// The text of a row follows its marker and is therefore the last child.
	const texts = rows.map(({ lastChild }) => lastChild?.textContent).join(", ");
	// Only the beginning is compared, so rows after the expected ones go unchecked.
	expect(texts.slice(0, expected.length)).toBe(expected);
});
