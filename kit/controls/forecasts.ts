/*
 * Shows the parts of a forecast form: steps, checklist, scores, table and picks. They are styles
 * rather than elements, so small functions write the markup and each example puts it into a shadow
 * root together with just the sheets it needs. The sheets are imported as text and joined with
 * base first, which lets the later ones override it where rules weigh the same. Only the scores
 * need more work after that, because the values of their fields can't be written in markup.
 */
import "../../kvw/source/atoms/form-control/form-control";
import "../../kvw/source/atoms/icons/icons";
import "../../kvw/source/atoms/toggle/toggle";
import base from "../../kvw/source/look/base.css?inline";
import checklist from "../../kvw/source/look/checklist.css?inline";
import patterns from "../../kvw/source/look/patterns.css?inline";
import picks from "../../kvw/source/look/picks.css?inline";
import scores from "../../kvw/source/look/scores.css?inline";
import standings from "../../kvw/source/look/standings.css?inline";
import steps from "../../kvw/source/look/steps.css?inline";
import type { Control } from "../control";
import { inShadow } from "../shadow";

const tick = `<kv-icon name="ui--tick"></kv-icon>`;

const crest = `<kv-icon class="crest" name="ui--logo-placeholder"></kv-icon>`;

/**
 * A step that is done shows a tick in place of its number. The number is the index plus one, so
 * "Qualifications" in second place shows 2. The state is a class as well, and an active one is
 * also announced as the current step.
 */
const step = (
	[state, name]: [state: string, name: string],
	index: number,
) => `<li class="${state}">
	<button class="plain step"${state.includes("active") ? ' aria-current="step"' : ""}>
		<span class="disc">${state.includes("done") ? tick : index + 1}</span>${name}
	</button>
</li>`;

/**
 * Only undefined counts as empty, since 0 is a real score: 0 gives data-goals="0" without the
 * empty class, and undefined gives data-goals="" with it.
 */
const field = (team: string, goals: number | undefined) =>
	`<kv-form-control class="score-field ${goals === undefined ? "empty" : ""}" placeholder="0" aria-label="${team}" data-goals="${goals ?? ""}"></kv-form-control>`;

/**
 * An empty list of goals is allowed: both lookups then give undefined, and the two fields stay
 * empty. The crests face each other, after the home name and before the away name.
 */
const forecast = (
	[home, away]: [home: string, away: string],
	goals: number[],
	shares: [state: string, share: string][],
) => `<li class="forecast">
	<time class="when">14 Jun 2027 21:00</time>
	<span class="home">${home}${crest}</span>
	<span class="fields">${field(home, goals[0])}–${field(away, goals[1])}</span>
	<span class="away">${crest}${away}</span>
	<span class="shares">${shares.map(([state, share]) => `<span class="${state}">${share}</span>`).join("")}</span>
</li>`;

/**
 * The first two rows are marked as going on, so the rows have to come sorted. The sign is written
 * apart from the figure, and Math.abs keeps a second one away: -3 becomes "−3". Three matches
 * played is fixed, to which the 9 points of three wins fit.
 */
const standing = (
	[team, goals, difference, points]: [string, string, number, number],
	index: number,
) => `<tr class="${index < 2 ? "goes-on" : ""}">
	<td>${index + 1}</td>
	<td class="team">${crest}${team}</td>
	<td>3</td>
	<td>${goals}</td>
	<td class="${difference > 0 ? "positive" : "negative"}">${difference > 0 ? "+" : "−"}${Math.abs(difference)}</td>
	<td>${points}</td>
</tr>`;

/**
 * The share decides the state: without one the player is the chosen pick, pressed and ticked; with
 * one the row shows the percentage and is not pressed.
 */
const player = (name: string, match: string, share?: string) =>
	`<div class="pick player ${share ? "" : "selected"}">
	<button class="plain info"><kv-icon name="ui--hockey-shirt-placeholder"></kv-icon>Info</button>
	<span class="who">
		<button class="plain name choose" aria-pressed="${!share}">${name}</button>
		<span class="more">FWD · ${match}</span>
		<span class="more">GW 11 · 14/06 21:00</span>
	</span>
	<span class="mark">${share ?? tick}</span>
</div>`;

/**
 * A draw has no player to tell about, so it goes without the info button and the lines on match
 * and time.
 */
const draw = `<div class="pick draw">
	<span class="who"><button class="plain name choose" aria-pressed="false">Draw</button></span>
	<span class="mark">19.0%</span>
</div>`;

/**
 * The state is the class and also what is announced: "active" sets aria-pressed and adds a tick,
 * "disabled" really disables the button, and an empty state leaves it free to choose.
 */
const team = ([state, name]: [state: string, name: string]) =>
	`<button class="plain pick ${state}" aria-pressed="${state === "active"}"${state === "disabled" ? " disabled" : ""}>
	${crest}<span class="who"><span class="name">${name}</span></span>
	${state === "active" ? `<span class="mark">${tick}</span>` : ""}
</button>`;

/** A field's value is no attribute. */
const scored = (markup: string) => () => {
	// The box must exist before its fields can be found, so the function from inShadow is called
	// here and not handed on as in the other examples.
	const box = inShadow(base + patterns + scores, markup)();
	const fields = box.shadowRoot?.querySelectorAll("kv-form-control") ?? [];
	// The goals travel in the data attribute and are copied over as text; a field without goals
	// gets an empty string.
	for (const field of fields) field.value = field.dataset.goals;
	return box;
};

/**
 * The lists are cast to tuples because the functions above take each entry apart by position, and
 * a plain array of strings would not fit their parameters.
 */
export default {
	title: "Forecasts",
	examples: {
		Steps: inShadow(
			base + steps,
			`<ol class="steps">${(
				[
					["done", "Group stage"],
					["active", "Qualifications"],
					["", "Play-off"],
					["", "Questions"],
				] as [string, string][]
			)
				.map(step)
				.join("")}</ol>`,
		),
		"What is missing": inShadow(
			base + checklist,
			`<ul class="checklist">
				<li><span class="sign">${tick}</span>Group stage</li>
				<li class="danger"><span class="sign">!</span>Qualifications<span class="why">Choose the teams that go on to the play-off.</span></li>
			</ul>`,
		),
		"Scores of a group": scored(
			`<ul class="card forecasts">
				${forecast(
					["Norvik", "Castille"],
					[2, 0],
					[
						["success", "62%"],
						["warning", "21%"],
						["danger", "17%"],
					],
				)}
				${forecast(
					["Ostermark-Westerland", "Brava"],
					[],
					[
						["empty-block", "0%"],
						["empty-block", "0%"],
						["empty-block", "0%"],
					],
				)}
			</ul>`,
		),
		"Hits and misses": inShadow(
			base + scores,
			`<span class="score-box win">2</span> <span class="score-box lost">0</span> <span class="score-box">1</span>`,
		),
		"Table of a group": inShadow(
			base + patterns + standings,
			`<div class="card"><table class="standings">
				<thead><tr><th>Pos</th><th class="team">Team</th><th>M</th><th>Goals</th><th>+/−</th><th>Pts</th></tr></thead>
				<tbody>${(
					[
						["Norvik", "7 - 2", 5, 9],
						["Brava", "4 - 2", 2, 6],
						["Ostermark-Westerland", "3 - 6", -3, 3],
						["Castille", "1 - 5", -4, 0],
					] as [string, string, number, number][]
				)
					.map(standing)
					.join("")}</tbody>
			</table></div>`,
		),
		"Teams that go on": inShadow(
			base + picks,
			`<div class="picks teams">${(
				[
					["active", "Norvik"],
					["active", "Brava"],
					["disabled", "Ostermark-Westerland"],
					["", "Castille"],
				] as [string, string][]
			)
				.map(team)
				.join("")}</div>`,
		),
		"A row of a pick'em": inShadow(
			base + picks,
			`<div class="picks">${player("Hartenbrecht", "BRA – VOS")}${draw}${player("Fonzandero-Castellanos", "GRA – ELV", "31.4%")}</div>`,
		),
		"A question": inShadow(
			base + picks,
			`<div class="picks" role="radiogroup" aria-label="Who wins?">
				<kv-toggle class="pick" type="radio" visible checked><span class="name">Norvik</span></kv-toggle>
				<kv-toggle class="pick" type="radio" visible><span class="name">Draw</span></kv-toggle>
				<kv-toggle class="pick" type="radio" visible><span class="name">Brava</span></kv-toggle>
			</div>`,
		),
	},
} satisfies Control;
