/*
 * Draws the editor of a group: the choices of kind and event, a row for each statement, and a
 * footer with the button that adds one. The fields change nothing by themselves but call methods
 * of the editor, which update the records, tidy them for the current kind and render again. Until
 * there is a group, only the style is drawn.
 */
import { $, type Child } from "../../lib/template";
import type { Assertion } from "../../models/assertion";
import { AssertionGroup } from "../../models/assertion-group";
import { choice } from "../../molecules/assertion-create/fields";
import { field } from "../../services/bookmaking/fields";
import type { AssertionsCreate } from "./assertions-create";
import css from "./style.css?inline";

/**
 * While this statement's line is being typed, the field shows the raw text. The stored line may
 * differ, as when 3 is kept as 2.5, and writing it back would change the text under the cursor.
 * `endTyping` on blur brings the stored line into view.
 */
function line(editor: AssertionsCreate, assertion: Assertion): Child {
	const { group, t, typing } = editor;
	const isHandicap = group?.game === "duel" || group?.game === "vnil";
	return field(
		t(isHandicap ? "handicap" : "value"),
		$("kv-form-control", {
			type: "number",
			step: assertion.step,
			"[value]":
				typing?.assertion === assertion ? typing.text : assertion.displayValue,
			// A cleared field has no number, not 0.
			"(input)": ({ target }) =>
				editor.typeLine(assertion, (target as HTMLInputElement).value),
			"(blur)": () => editor.endTyping(),
		}),
	);
}

/**
 * A choice between false and true for one field of a statement; `texts` holds the words for false
 * first, then for true.
 */
const side = (
	editor: AssertionsCreate,
	assertion: Assertion,
	name: "draw" | "over",
	label: string,
	texts: readonly [string, string],
) =>
	choice(editor.t(label), {
		items: [false, true],
		chosen: assertion[name] ?? undefined,
		// `Number(false)` is 0 and `Number(true)` is 1, which picks the text by position.
		text: (value) => editor.t(texts[Number(value)] ?? ""),
		choose: (value) => editor.set(assertion, { [name]: value }),
	});

/**
 * The inner element narrows season, round, match, team and player, and reports them through
 * `modelChanged`. The id serves as key and in the slot's name, which ties the host's own fields to
 * this statement wherever it stands in the list.
 */
function row(editor: AssertionsCreate, assertion: Assertion): Child {
	const { group, sport, t, tournament } = editor;
	const { id, realMatch, realPlayer, realTeam, round, rounds } = assertion;
	// A match asks for an outcome in place of a line. The choice of side depends on `over` being a
	// boolean, which `tidy` sees to for the kinds that have sides.
	const game = group?.game;
	return $(
		"kv-assertion-create",
		{
			key: id,
			sport,
			season: assertion.season ?? editor.season,
			round: round ?? undefined,
			"[rounds]": rounds ?? undefined,
			match: realMatch,
			team: realTeam,
			player: realPlayer,
			tournament,
			"(modelChanged)": (event) => editor.updateAssertion(assertion, event),
		},
		[
			game === "match"
				? side(editor, assertion, "draw", "outcome", ["to_win", "otherwise"])
				: line(editor, assertion),
			typeof assertion.over === "boolean" &&
				side(editor, assertion, "over", "pivot", ["under", "over"]),
			$("slot", { name: `assertion${id}` }),
			$(
				"kv-button",
				{
					danger: true,
					"(click)": () => editor.removeAssertion(assertion),
				},
				[t("remove")],
			),
		],
	);
}

/**
 * The button in the footer passes no argument to `addAssertion`, so the new statement begins with
 * the match and rounds of the last one.
 */
export default (editor: AssertionsCreate) => {
	const { group, t } = editor;
	return [
		$("style", {}, [css]),
		group && [
			$("div", { class: "kind" }, [
				choice(t("game-label"), {
					items: AssertionGroup.games,
					chosen: group.game,
					text: (game) => t(`game.${game}`),
					placeholder: t("game.none"),
					// Goes through `set` rather than assigning to the group, so that all
					// statements are tidied for the new kind and `groupChanged` is fired.
					choose: (game) => editor.set(group, { game }),
				}),
				choice(t("event"), {
					items: AssertionGroup.events,
					chosen: group.event,
					text: (event) => t(`@book.${event}`),
					placeholder: t("@book.none"),
					choose: (event) => editor.set(group, { event }),
				}),
			]),
			group.assertions.map((assertion) => row(editor, assertion)),
			$("footer", {}, [
				$(
					"kv-button",
					{ primary: true, "(click)": () => void editor.addAssertion() },
					[t("add_new")],
				),
				$("slot", { name: "footer" }),
			]),
		],
	];
};
