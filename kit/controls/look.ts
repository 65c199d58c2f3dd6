/*
 * Shows the look itself: colours, type sizes, chart lines and the shared patterns for rows and
 * states. Lists of names are turned into names of custom properties, and `swatch` paints a sample
 * from two of them. Examples that need classes from the patterns sheet go through `shaped`, which
 * renders them with that sheet; the others get by with inline styles.
 */
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/icons/icons";
import patterns from "../../kvw/source/look/patterns.css?inline";
import type { Control } from "../control";
import { inShadow } from "../shadow";

/**
 * Each name is a part of several property names: "danger" leads to `--danger`, `--on-danger`,
 * `--danger-soft` and `--danger-ink`. A new role needs the whole set.
 */
const roles = [
	"primary",
	"accent",
	"success",
	"warning",
	"danger",
	"info",
	"live",
];
/**
 * Used as `--surface` and so on, so a name here must match its property.
 */
const surfaces = [
	"canvas",
	"surface",
	"surface-sunken",
	"surface-hover",
	"surface-raised",
	"chrome",
];
/**
 * Completed to `--text-xs` up to `--text-3xl`.
 */
const sizes = ["xs", "sm", "md", "lg", "xl", "2xl", "3xl"];

/**
 * Two roles keep their fill under a longer name: "primary" gives `--primary-color`, while "danger"
 * gives `--danger`.
 */
const fill = (role: string) =>
	["primary", "accent"].includes(role) ? `--${role}-color` : `--${role}`;

const shaped = (markup: string) => inShadow(patterns, markup);

/**
 * Takes names of properties, not colours, since both are wrapped in `var()`.
 */
const swatch = (background: string, ink: string, text: string) =>
	`<span style="display:inline-block;min-width:110px;padding:var(--space-2) var(--space-3);background:var(${background});color:var(${ink})">${text}</span>`;

/** The first line is one's own. */
const lines = [1, 2, 3, 4, 5, 6]
	.map((line) => {
		const points = [0, 1, 2, 3, 4, 5, 6].map((round) => {
			const height = 70 + 55 * Math.sin(round * 0.8 + line * 1.9);
			return `${round * 53 + 4},${Math.round(height)}`;
		});
		// The first line is 4 wide and the others 2. Colour and dashes come from properties
		// numbered like the line, so lines differ by more than their colour.
		return `<polyline points="${points.join(" ")}" style="fill:none;stroke:var(--chart-${line});stroke-dasharray:var(--chart-${line}-dash);stroke-width:${line === 1 ? 4 : 2}"/>`;
	})
	.join("");

/**
 * Of the surfaces, only "chrome" has an ink of its own; the rest share `--ink`. In "On its way",
 * names and points of different lengths fill the skeletons, so these vary in width as real rows
 * do. `aria-hidden` keeps that text from screen readers, which are left with the section's label
 * and its busy state.
 */
export default {
	title: "Look",
	examples: {
		Roles: roles
			.map(
				(role) =>
					`<div>${swatch(fill(role), `--on-${role}`, role)}${swatch(`--${role}-soft`, `--${role}-ink`, "soft")}${swatch("--surface", `--${role}-ink`, "ink")}</div>`,
			)
			.join(""),
		Surfaces: surfaces
			.map((name) =>
				swatch(`--${name}`, name === "chrome" ? "--on-chrome" : "--ink", name),
			)
			.join(""),
		"A price that has moved": swatch(
			"--price-moved-soft",
			"--price-moved",
			"▲ moved",
		),
		"Back and lay": ["back", "lay"]
			.map(
				(side) =>
					swatch(`--${side}`, `--on-${side}`, `best to ${side}`) +
					swatch(`--${side}-soft`, "--ink", "others"),
			)
			.join(""),
		Pitch:
			swatch("--pitch", "--on-pitch", "pitch") +
			swatch("--pitch-stripe", "--on-pitch", "stripe") +
			`<span style="display:inline-block;padding:var(--space-2) var(--space-3);border:2px solid var(--pitch-line);background:var(--pitch);color:var(--on-pitch)">line</span>`,
		"Lines of a chart": `<svg viewBox="0 0 328 140" style="max-width:328px">${lines}</svg>`,
		"Type sizes": sizes
			.map(
				(size) =>
					`<div style="font-size:var(--text-${size})">${size} Rohan Mehta 184 (121)</div>`,
			)
			.join(""),
		"Display face": shaped(
			`<div class="amount">₹25,11,000</div><div class="score">184 – 161</div><div class="title">Chennai Comets – Mumbai Mariners</div>`,
		),
		Rows: shaped(`<div class="card">
			<div class="row"><span class="name">Rohan Mehta</span><span class="soft">BAT</span><span class="figure">112.5</span></div>
			<div class="row"><span class="name">Alexander Featherstonehaugh-Whittingtonshire</span><span class="soft">WK</span><span class="figure">9.0</span></div>
		</div>`),
		"On its way": shaped(
			`<section class="card" aria-busy="true" aria-label="Players">${[
				["Rohan Mehta", "112.5"],
				["Alexander Featherstone", "9.0"],
				["Vikram Das", "48.0"],
			]
				.map(
					([name, points]) =>
						`<div class="row" aria-hidden="true"><span class="name"><span class="skeleton">${name}</span></span><span class="figure"><span class="skeleton">${points}</span></span></div>`,
				)
				.join("")}</section>`,
		),
		"Nothing here": shaped(
			`<div class="empty"><kv-icon name="ui--search"></kv-icon>No tournaments match this filter.<kv-button bordered>Show all</kv-button></div>`,
		),
		"Could not be loaded": shaped(
			`<div class="failure"><kv-icon name="ui--warning"></kv-icon>The standings could not be loaded.<kv-button bordered>Try again</kv-button></div>`,
		),
		Done: shaped(
			`<div class="done"><kv-icon name="ui--tick"></kv-icon>Your password is changed.<kv-button primary>Log in</kv-button></div>`,
		),
		Live: shaped(
			`<span class="live-pill"><kv-icon name="ui--live"></kv-icon>Live 67'</span>`,
		),
	},
} satisfies Control;
