/*
 * Shows the layout of a long form: navigation, two cards of fields and a total beside them. The
 * pieces are built as strings at import and set into one block of markup, which `inShadow` gets
 * together with the stylesheets as text. The sheets are joined from general to specific, since of
 * two equally specific rules the later one wins.
 */
import "../../kvw/source/atoms/action-bar/action-bar";
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/form-control/form-control";
import "../../kvw/source/atoms/toggle/toggle";
import base from "../../kvw/source/look/base.css?inline";
import form from "../../kvw/source/look/long-form.css?inline";
import patterns from "../../kvw/source/look/patterns.css?inline";
import type { Control } from "../control";
import { inShadow } from "../shadow";

/**
 * Index 0 is falsy, so the first section alone is marked as current.
 */
const sections = ["Game", "Entry and prizes", "Rules"].map(
	(name, index) =>
		`<button class="plain"${index ? "" : ' aria-current="true"'}>${name}</button>`,
);

/**
 * `control` is markup and is inserted as it stands. `state` becomes a further class of the hint,
 * such as "error"; left out, it adds none.
 */
const field = (label: string, control: string, hint: string, state = "") =>
	`<div class="field"><label><span class="label">${label}</span>${control}</label>
		<p class="hint ${state}">${hint}</p></div>`;

/**
 * The first toggle is the checked one. The space in " checked" parts it from the attribute before
 * it.
 */
const teams = ["Eleven", "Six", "Five"].map(
	(name, index) =>
		`<kv-toggle type="radio" radio-text${index ? "" : " checked"}>${name}</kv-toggle>`,
);

/**
 * The button names the slot "action" of the bar, while the sum has no slot name and falls into the
 * default one.
 */
export default {
	title: "Long form",
	examples: {
		"Sections, fields, total": inShadow(
			base + patterns + form,
			`<div class="long-form">
				<nav class="sections" aria-label="Sections">${sections.join("")}</nav>
				<form>
					<section class="card part">
						<h2 class="title">Game</h2>
						${field("Name", "<kv-form-control></kv-form-control>", "Without one it is named after its matches.")}
						<div class="field"><div class="choice">
							<span class="label">Team</span>
							<div class="radios" role="radiogroup" aria-label="Team">${teams.join("")}</div>
						</div></div>
					</section>
					<section class="card part">
						<h2 class="title">Entry and prizes</h2>
						${field("Most teams", "<kv-form-control error></kv-form-control>", "At least 2 teams are needed.", "error")}
					</section>
				</form>
				<aside><kv-action-bar class="card total">
					<div class="sum"><span>Total</span><b class="amount">₹11</b></div>
					<kv-button slot="action" accent>Create</kv-button>
				</kv-action-bar></aside>
			</div>`,
		),
	},
} satisfies Control;
