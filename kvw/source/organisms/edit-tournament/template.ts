/*
 * Draws the editor anew from its current state and keeps nothing itself. Values come from what was
 * typed, else from the record, and each control hands its change back to a method of the editor,
 * which stores it and leads to the next drawing. The default function decides between a dead end
 * and the loaded content; the content is made of the settings, the entries with the chosen line-up
 * beside them, and the button for deletion. Parts that don't apply are left out by a falsy value
 * in the list of children.
 */
import { each } from "../../lib/each";
import { $, type Child, type VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import { payable } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import { show } from "../../services/loading/task";
import { failureKey } from "../../services/network/failure";
import { isGone, isMissing } from "../../services/network/request";
import { AS_TYPED, sumText } from "../../services/texts/money";
import { format } from "../../services/texts/number";
import { deadEnd } from "../../services/tournaments/dead-end";
import { field } from "../create-tournament/field";
import type { EditTournament } from "./edit-tournament";
import css from "./style.css?inline";

/**
 * A text that was emptied stays empty: only null and undefined are replaced here, and the draft
 * counts as soon as it has the name, whatever its value.
 */
const text = (editor: EditTournament, name: "name" | "prizesShort"): VNode =>
	$("kv-form-control", {
		type: "text",
		"[value]": editor.shown(name) ?? "",
		"(valueChanged)": ({ value }) => editor.enter({ [name]: value }),
	});

/**
 * The least amount comes from the last answer and not from the draft, so typing can't move the
 * limit. With 100 promised, 99 marks both the field and the hint as wrong. The hint's id is what
 * the field's description refers to, so the two must change together.
 */
function guarantee(editor: EditTournament, { freeroll }: Tournament): Child {
	const { financial, guaranteedAmount, isGuaranteeTooLow, t } = editor;
	return field(
		t(freeroll ? "freerollPrize" : "guaranteed"),
		$("kv-form-control", {
			type: "number",
			icon: financial,
			min: guaranteedAmount,
			error: isGuaranteeTooLow,
			"aria-describedby": "least",
			"[value]": editor.shown("guaranteedPrizePoolAmount") || 0,
			"(valueChanged)": ({ value }) =>
				editor.enter({ guaranteedPrizePoolAmount: payable(Number(value)) }),
		}),
		{
			hint: $("span", { id: "least", class: { wrong: isGuaranteeTooLow } }, [
				t("guaranteed_least", {
					amount: sumText(t, guaranteedAmount, AS_TYPED),
				}),
			]),
		},
	);
}

const entriesPerUser = (editor: EditTournament): Child =>
	field(
		editor.t("maxFantasyTeamsPerUser"),
		$("kv-form-control", {
			type: "number",
			min: 0,
			step: 1,
			infinite: 0,
			"[value]": editor.shown("maxFantasyTeamsPerUser") || 0,
			"(valueChanged)": ({ currentTarget, value }) => {
				// Text that is no number gives NaN and so 0; "-3" gives 0 and "2.7" gives 2. In
				// these cases the field is corrected too, while "4" is left as it was typed.
				const whole = Math.max(0, Math.trunc(Number(value)) || 0);
				// At once: the drawing knows nothing of what was typed in between.
				if (whole !== Number(value))
					Object.assign(currentTarget, { value: whole });
				editor.enter({ maxFantasyTeamsPerUser: whole });
			},
		}),
	);

/**
 * The label is also the key, so two toggles beside one another need different labels. Flipping
 * only reports; the new state shows once the editor has drawn again.
 */
const toggle = (label: string, checked: boolean, flip: () => void): VNode =>
	$("kv-toggle", { key: label, checked, "(toggle)": flip }, [label]);

/**
 * Each part has its own condition: the pinned day needs a tournament without a user, the guarantee
 * a currency and a guaranteed pool, and the last group somebody who may change all settings.
 */
function settings(editor: EditTournament, tournament: Tournament): VNode {
	const { financial, hasAllSettings, isGuaranteeTooLow, isSubmitting, t } =
		editor;
	const hasChat = Boolean(editor.shown("chatEnabled"));
	// The record calls this isDummy and the draft dummy, so shown() can't be used. A typed false
	// must win over a true record, which ?? allows and || would not.
	const isDummy = Boolean(editor.draft.dummy ?? tournament.isDummy);
	return $("section", { class: "card part settings" }, [
		$("kv-tournament-status", { tournament }),
		field(t("name"), text(editor, "name")),
		!tournament.user &&
			field(
				t("pinned"),
				$("kv-form-control", {
					type: "date",
					"[value]": editor.shown("pinnedAt") ?? "",
					"(valueChanged)": ({ value }) => editor.pin(String(value)),
				}),
			),
		financial &&
			tournament.guaranteedPrizePool &&
			guarantee(editor, tournament),
		hasAllSettings && [
			entriesPerUser(editor),
			tournament.hasPrizes &&
				field(t("prizes_short"), text(editor, "prizesShort")),
			$("div", { class: "options" }, [
				toggle(t("chat_enabled"), hasChat, () =>
					editor.enter({ chatEnabled: !hasChat }),
				),
				toggle(t("dummy"), isDummy, () => editor.enter({ dummy: !isDummy })),
			]),
		],
		$(
			"kv-button",
			{
				class: "update",
				accent: true,
				disabled: isSubmitting || isGuaranteeTooLow,
				"(click)": () => editor.save(),
			},
			[t("update")],
		),
	]);
}

/** Then its entries are paid back already. */
const isCalledOff = ({ tournament }: EditTournament) =>
	tournament?.status === "cancelled";

/**
 * A click anywhere in the row chooses the entry. The button around the name has no handler of its
 * own: its click, by keyboard too, rises to the row. Without line-ups choose() does nothing, so
 * then the name is plain text.
 */
function row(editor: EditTournament, team: FantasyTeam): VNode {
	// Users are compared as objects, which relies on an entry's user and the one who asks being
	// the same record. Whoever asks gets no button at his own entry; as long as the user is
	// unknown, each entry has one, unless the tournament was called off.
	const { hasLineUps, isSubmitting, t, user } = editor;
	const isChosen = team === editor.team;
	const name = $("bdi", {}, [team.displayName]);
	return $(
		"kv-row",
		{
			key: team.id,
			class: { active: isChosen, choice: hasLineUps },
			role: "row",
			"(click)": () => editor.choose(team),
		},
		[
			$("kv-col", { role: "cell", header: t("team_id") }, [team.id]),
			$("kv-col", { role: "cell", header: t("team_name") }, [
				hasLineUps
					? // The keyboard's way to what a click on the row does.
						$(
							"button",
							{
								class: "plain",
								type: "button",
								"aria-pressed": String(isChosen),
							},
							[name],
						)
					: name,
			]),
			$("kv-col", { role: "cell", header: t("user_name") }, [
				$("bdi", { "data-private": "" }, [team.user?.name]),
			]),
			$("kv-col", { role: "cell", class: "action" }, [
				!isCalledOff(editor) &&
					(!user || team.user !== user) &&
					$(
						"kv-button",
						{
							class: "small",
							bordered: true,
							danger: true,
							disabled: isSubmitting,
							"aria-label": `${t("unregister")}: ${team.displayName}`,
							"(click)": (event) => {
								// Otherwise the click would reach the row as well and open the
								// line-up of the entry that is being taken out.
								event.stopPropagation();
								editor.unregister(team);
							},
						},
						[t("unregister")],
					),
			]),
		],
	);
}

/**
 * The columns stand in the same order as the cells in row(). The last has a title for screen
 * readers only.
 */
const head = ({ t }: EditTournament): VNode =>
	$("header", { role: "row" }, [
		["team_id", "team_name", "user_name"].map((title) =>
			$("kv-col", { key: title, role: "columnheader" }, [t(title)]),
		),
		$("kv-col", { key: "action", role: "columnheader" }, [
			$("span", { class: "visually-hidden" }, [t("unregister")]),
		]),
	]);

/**
 * The number in the heading comes from the record, which unregister() lowers by one, while the
 * pager goes by the total of the last answer. At exactly 100 entries there is no pager; from 101
 * on there is. An empty list says "not found" or "no teams" depending on whether something is
 * being searched for.
 */
function entries(editor: EditTournament, tournament: Tournament): VNode {
	const { fantasyTeams, page, perPage, q, t, total } = editor;
	return $("section", { class: "entries" }, [
		$("h2", { class: "title" }, [
			t("@participants.teams"),
			" ",
			$("span", { class: "soft" }, [format(tournament.fantasyTeamsCount ?? 0)]),
		]),
		$("kv-form-control", {
			class: "search",
			type: "search",
			placeholder: "Search",
			"aria-label": "Search",
			"[value]": q,
			"(valueChanged)": ({ value }) => editor.search(String(value)),
		}),
		total > perPage &&
			$("kv-pagination", {
				current: page,
				size: perPage,
				total,
				"(currentChanged)": ({ current }) => editor.turnTo(current),
			}),
		fantasyTeams.length > 0
			? $(
					"kv-table",
					{ role: "table", "aria-label": t("@participants.teams") },
					[head(editor), each(fantasyTeams, (team) => row(editor, team))],
				)
			: $("div", { class: "empty" }, [
					$("kv-icon", { name: q ? "ui--search" : "ui--group" }),
					t(q ? "@participants.not_found" : "@participants.no_teams"),
				]),
	]);
}

/**
 * The line-up stands beside the entries only while one is chosen; the class "both" is set by the
 * same condition. A tournament that was called off can't be deleted here, just as its entries
 * can't be taken out.
 */
const content = (editor: EditTournament, tournament: Tournament): Child => [
	settings(editor, tournament),
	$("div", { class: { both: editor.team } }, [
		entries(editor, tournament),
		editor.team &&
			$("kv-field", { team: editor.team, tournament, context: "show" }, [
				$("h3", { class: "title", slot: "header", dir: "auto" }, [
					editor.team.displayName,
				]),
			]),
	]),
	!isCalledOff(editor) &&
		$(
			"kv-button",
			{
				class: "destroy",
				danger: true,
				disabled: editor.isSubmitting,
				"(click)": () => editor.destroy(),
			},
			[editor.t("destroy")],
		),
];

/** There is no such tournament, or it is somebody else's. */
const obstacle = (failure: unknown): string =>
	isGone(failure) ? "@tournament.not_found" : `@${failureKey(failure)}`;

/**
 * The failure is looked at first: a tournament that is missing leaves nothing to edit, so the dead
 * end replaces settings and entries alike. Any other state of the task is left to show(), with a
 * loader while it waits.
 */
export default (editor: EditTournament) => {
	const { failure } = editor.entries;
	return [
		$("style", {}, [css]),
		isMissing(failure)
			? deadEnd(editor, obstacle(failure))
			: show(editor.entries, ({ tournament }) => content(editor, tournament), {
					waiting: () => $("kv-loader"),
				}),
	];
};
