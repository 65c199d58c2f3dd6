/*
 * Draws two parts of the tournament form: the choice of a game type, and the fields for the
 * figures of its rules. Both read their state from the form when they are drawn and hand what
 * people do back to it. The form then changes the tournament and renders again, so no state is
 * kept here.
 */
import "../../../atoms/icons/icons";
import "../../../atoms/toggle/toggle";
import { $, type Child } from "../../../lib/template";
import type { Draft } from "../draft";
import { field } from "../field";
import { numberField } from "../number-field";
import type { Options } from "../options/options";
import { type Input, shown } from "./limits";
import type { Settings } from "./settings";

/** The game types of the season's sport. */
export function gameType(form: Settings): Child {
	const { gameTypes, sport, t, tournament } = form;
	return field(
		t("gameType"),
		$(
			"div",
			{ class: "game-types", role: "radiogroup", "aria-label": t("gameType") },
			gameTypes.map((type) => {
				const isChosen = type === tournament?.gameType;
				// The toggle must come right after its icon: iconToggle takes the icon's next
				// sibling for the toggle and reads the value from it.
				return $("span", { class: "game-type", key: type }, [
					$("kv-icon", {
						class: { active: isChosen },
						name: `game_types--${sport}--${type}_type`,
						"(click)": (event) => form.iconToggle(event),
					}),
					$(
						"kv-toggle",
						{
							type: "radio",
							value: type,
							checked: isChosen,
							"(toggle)": (event) => form.chooseGameType(event),
						},
						[t(type)],
					),
				]);
			}),
		),
		{ hint: t("hint_game-type"), isGroup: true },
	);
}

const figure = (form: Options, tournament: Draft, input: Input): Child =>
	numberField(form.t, form.t(input), {
		name: input,
		key: input,
		hint: form.t(`hint_settings_${input}`),
		step: 1,
		min: form.minValue(input, tournament),
		max: form.maxValue(input, tournament),
		infinite: form.isInfinite(input),
		isCorrected: form.isCorrected(input),
		disabled: input === "maxFantasyTeams" && form.maxFantasyTeamsDisabled,
		renderHash: form.renderHash(tournament),
		value: shown(input, tournament),
		// The number goes into the tournament at once and unclamped, so that a 12 can be typed by
		// way of its 1; the check that the input event starts follows 400 ms later.
		take: (value) => form.setFigure(input, value),
		"(input)": (event) => void form.debouncedValidation(event, input),
	});

/** The numeric settings, four to a row. */
export function settings(form: Options): Child {
	const { tournament } = form;
	return (
		tournament &&
		$(
			"div",
			{ class: "figures" },
			form.inputGroups.flat().map((input) => figure(form, tournament, input)),
		)
	);
}
