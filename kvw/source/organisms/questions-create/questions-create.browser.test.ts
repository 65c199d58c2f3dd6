import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import assertion_create from "../../../../sandbox/texts/en/assertion_create.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { Assertion } from "../../models/assertion";
import { AssertionGroup } from "../../models/assertion-group";
import type { QuestionsCreate } from "./questions-create";
import "./questions-create";

beforeAll(() => useTexts({ assertion_create }));

test("questions are added, written and removed; their choices follow the group's statements", async () => {
	const element = await place<QuestionsCreate>(
		`<kv-questions-create></kv-questions-create>`,
	);
	const changed = vi.fn();
	element.addEventListener("questionsChanged", ({ questions }) =>
		changed(questions.map(({ question, points }) => [question, points])),
	);
	const all = (selector: string) => [
		...(element.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	const press = async (selector: string) => {
		all(selector)[0]?.click();
		await frames(3);
	};

	await press("kv-button[primary]");
	await userEvent.keyboard("Who scores first?");
	await press("kv-button[slot=footer]");
	await userEvent.keyboard("Who wins?");
	await frames();
	expect(changed).toHaveBeenLastCalledWith([
		["Who scores first?", 2],
		["Who wins?", 2],
	]);
	// New questions are added at the end.
	expect(all("kv-button[slot=footer]")).toHaveLength(1);
	await expectAccessible(element);

	const [first, second] = element.questions;
	const group = AssertionGroup.create({ game: "match", event: "goals" });
	const statements = [
		{ realTeamId: 5 },
		{ realPlayerId: 7 },
		{ draw: true },
	].map((fields) =>
		Assertion.create({ ...fields, assertionGroupId: group.id }),
	);
	const tell = async () => {
		const event = new Event("groupChanged", { bubbles: true });
		all("kv-assertions-create")[1]?.dispatchEvent(
			Object.assign(event, { group }),
		);
		await frames();
	};
	await tell();
	statements[1]?.remove();
	await tell();
	expect(JSON.parse(JSON.stringify(second))).toMatchObject({
		game: "match",
		event: "goals",
		choices: [{ realTeamId: 5 }, { draw: true, id: statements[2]?.id }],
	});
	expect(first?.choices).toEqual([]);

	await press("kv-button[danger]");
	expect(changed).toHaveBeenLastCalledWith([["Who wins?", 2]]);
	expect(all("section")).toHaveLength(1);
	expect(all("input")[0]).toHaveProperty("value", "Who wins?");
});
