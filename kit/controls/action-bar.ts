import "../../kvw/source/atoms/action-bar/action-bar";
import "../../kvw/source/atoms/button/button";
import type { Control } from "../control";

const button = (looks: string, text: string) =>
	`<kv-button slot="action" super-accent ${looks}>${text}</kv-button>`;

/** A screen of its own, since the bar stands at the window's edge on narrow ones. */
const screen = (content: string) =>
	`<div style="position:relative;height:96px;transform:translate(0);background:var(--canvas)">${content}</div>`;

export default {
	title: "Action bar",
	examples: {
		"What is left": screen(
			`<kv-action-bar><span>12.5M left</span><span>9 of 11</span>${button("disabled", "Enter (₹11)")}</kv-action-bar>`,
		),
		"What is owed": screen(
			`<kv-action-bar><b>₹1,250</b>${button("", "Place 3 bets")}</kv-action-bar>`,
		),
	},
} satisfies Control;
