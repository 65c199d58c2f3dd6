/*
 * Drives the question builder through its buttons and fields and through the statement editor's
 * methods, then checks the questions that come out. One test covers adding, writing and removing,
 * along with the choices that follow from statements. The other takes the builder away and puts a
 * new one in its place for the same tournament.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import assertion_create from "../../../../sandbox/texts/en/assertion_create.json";
import assertions_create from "../../../../sandbox/texts/en/assertions_create.json";
import book from "../../../../sandbox/texts/en/book.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Assertion } from "../../models/assertion";
import type { Question } from "../../models/question";
import { Tournament } from "../../models/tournament";
import type { AssertionsCreate } from "../assertions-create/assertions-create";
import type { QuestionsCreate } from "./questions-create";
import "./questions-create";

beforeAll(() => {
	server.reply = () => ({ seasons: [] });
	return useTexts({ assertion_create, assertions_create, book });
});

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
	// Clicks the first match only and lets the rendering settle; the typing that follows relies on
	// the focus being in the new question's field by then.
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
	const editor = all("kv-assertions-create")[1] as AssertionsCreate;
	// The group starts with one statement, so two more make three; taking out the middle one later
	// must leave the first and the third.
	const statements = [
		editor.lastAssertion,
		editor.addAssertion(),
		editor.addAssertion(),
	];
	Object.assign(statements[0] ?? {}, { realTeamId: 5 });
	Object.assign(statements[2] ?? {}, { draw: true });
	if (editor.group) editor.set(editor.group, { game: "match", event: "goals" });
	await frames();
	expect(second?.choices).toHaveLength(3);
	editor.removeAssertion(statements[1] as Assertion);
	await frames();
	// Serialised, a choice carries its statement's values and id directly, so the comparison goes
	// through JSON.
	expect(JSON.parse(JSON.stringify(second))).toMatchObject({
		game: "match",
		event: "goals",
		choices: [{ realTeamId: 5 }, { draw: true, id: statements[2]?.id }],
	});
	// Each editor has a group of its own.
	expect(first?.choices).toHaveLength(1);

	// The first remove button belongs to the first question, so the second one has to keep its own
	// field and text.
	await press("kv-button[danger]");
	expect(changed).toHaveBeenLastCalledWith([["Who wins?", 2]]);
	expect(all("section")).toHaveLength(1);
	expect(all("input")[0]).toHaveProperty("value", "Who wins?");
});

test("questions outlast a builder that its form leaves out for a while", async () => {
	const tournament = Tournament.create({ type: "prediction" });
	const markup = `<kv-questions-create tournament="${tournament.id}"></kv-questions-create>`;
	const before = await place<QuestionsCreate>(markup);
	before.addQuestion();
	await frames(3);
	const [question] = before.questions;
	// Set on the statement itself, to see that it outlasts the editor along with its question.
	Object.assign(question?.choices[0]?.assertion ?? {}, { realTeamId: 5 });
	before.remove();

	const after = await place<QuestionsCreate>(markup);
	await frames(3);
	expect(after.questions).toEqual([question]);
	expect(question?.choices).toMatchObject([{ assertion: { realTeamId: 5 } }]);
	// Removing a question also takes it off the tournament, or the next builder would bring it
	// back.
	after.removeQuestion(question as Question);
	expect(tournament.questions).toEqual([]);
});
