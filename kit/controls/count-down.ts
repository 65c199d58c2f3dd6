/*
 * Shows count-downs to moments reckoned from the time the module loads, from months ahead to just
 * past.
 */
import "../../kvw/source/atoms/count-down/count-down";
import type { Control } from "../control";

const MINUTE = 60_000;
/**
 * Takes minutes and writes a timestamp in milliseconds: 754 is 12 h 34 min ahead, 4.5 is 270,000
 * ms, and -1 has passed already.
 */
const until = (minutes: number, looks = "") =>
	`<kv-count-down time="${Date.now() + minutes * MINUTE}" ${looks}></kv-count-down>`;

export default {
	title: "Count-down",
	examples: {
		"Days to go": until(3 * 24 * 60 + 754),
		"More than a hundred days": until(150 * 24 * 60),
		"The last minutes": until(4.5),
		Over: until(-1),
		Minimal: until(95, "minimal"),
		"In a large text": `<span style="font-size:var(--text-2xl)">${until(754)}</span>`,
	},
} satisfies Control;
