import patterns from "../../kvw/source/look/patterns.css?inline";
import type { Control } from "../control";

const roles = [
	"primary",
	"accent",
	"success",
	"warning",
	"danger",
	"info",
	"live",
];
const surfaces = [
	"canvas",
	"surface",
	"surface-sunken",
	"surface-hover",
	"surface-raised",
	"chrome",
];
const sizes = ["xs", "sm", "md", "lg", "xl", "2xl", "3xl"];

const fill = (role: string) =>
	["primary", "accent"].includes(role) ? `--${role}-color` : `--${role}`;

const swatch = (background: string, ink: string, text: string) =>
	`<span style="display:inline-block;min-width:110px;padding:var(--space-2) var(--space-3);background:var(${background});color:var(${ink})">${text}</span>`;

/** Within a shadow root, as elements use the shared shapes. */
const shaped = (markup: string) => () => {
	const box = document.createElement("div");
	box.attachShadow({
		mode: "open",
	}).innerHTML = `<style>${patterns}</style>${markup}`;
	return box;
};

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
		"Type sizes": sizes
			.map(
				(size) =>
					`<div style="font-size:var(--text-${size})">${size} Rohan Mehta 184 (121)</div>`,
			)
			.join(""),
		"Display face": shaped(
			`<div class="score">₹ 25,00,000</div><div class="title">Chennai Comets – Mumbai Mariners</div>`,
		),
		Rows: shaped(`<div class="card">
			<div class="row"><span class="name">Rohan Mehta</span><span class="soft">BAT</span><span class="figure">112.5</span></div>
			<div class="row"><span class="name">Alexander Featherstonehaugh-Whittingtonshire</span><span class="soft">WK</span><span class="figure">9.0</span></div>
		</div>`),
		"Nothing here": shaped(
			`<div class="empty">No tournaments match this filter. Try another sport.</div>`,
		),
		"Could not be loaded": shaped(
			`<div class="failure">The standings could not be loaded.</div>`,
		),
	},
} satisfies Control;
