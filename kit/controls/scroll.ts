/*
 * Shows strips, tabs and a long list in a scroller, and a carousel with several slides or one. All
 * examples are strings of markup, put together once when the module loads. The contents are
 * generated from counts, so that there is more than fits at once.
 */
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/carousel/carousel";
import "../../kvw/source/atoms/scroll/scroll";
import "../../kvw/source/atoms/tabs/tabs";
import type { Control } from "../control";

/**
 * Counts from 0, so range(3) is [0, 1, 2] and range(0) is empty.
 */
const range = (count: number) => [...Array(count).keys()];

/**
 * 38 buttons of 64px make a strip of at least 2432px. Joining with an empty string keeps the
 * commas of an array out of the markup.
 */
const rounds = range(38)
	.map(
		(index) =>
			`<kv-button transparent style="width:64px">${index + 1}</kv-button>`,
	)
	.join("");

const names = ["Anna's Eleven", "Monsoon Rovers of the Western Ghats"];
/**
 * The figures fall by 0.2 a row, from 412.5 to 392.7. Dividing whole numbers by 10 last avoids the
 * rounding errors that repeated subtraction would gather. Short and long names alternate.
 */
const rows = range(100)
	.map(
		(index) =>
			`<div style="display:flex;align-items:center;gap:12px;min-height:var(--row-height);padding:4px 12px;border-bottom:1px solid var(--line)">
				<span style="width:3em;color:var(--ink-soft)">${index + 1}</span>
				<span style="flex:1">${names[index % 2]}</span>
				<b>${(4125 - index * 2) / 10}</b></div>`,
	)
	.join("");

const colors = ["primary", "info", "accent", "success"];
const slides = (count: number) =>
	range(count)
		.map((index) => {
			// The colours start again after the fourth, so a fifth slide would be "primary" once
			// more.
			const color = colors[index % colors.length];
			return `<a href="#slide" style="width:100%;height:160px;display:grid;place-items:center;background:var(--${color}-soft);color:var(--${color}-ink);font-size:var(--text-xl)">Sunday Special ${index + 1}</a>`;
		})
		.join("");

/**
 * Among the tabs only index 0 is falsy, so the first alone is active.
 */
export default {
	title: "Scroller and carousel",
	examples: {
		"A strip of rounds": `<i-scroll direction="horizontal">${rounds}</i-scroll>`,
		"A strip that rests at a round": `<i-scroll direction="horizontal" snap="true">${rounds}</i-scroll>`,
		"Tabs that scroll where they don't fit": `<i-scroll direction="horizontal" native><kv-tabs bottom-bordered>${range(
			12,
		)
			.map(
				(index) =>
					`<kv-tab ${index ? "" : "active"}>Category ${index + 1}</kv-tab>`,
			)
			.join("")}</kv-tabs></i-scroll>`,
		"A list of 100 rows": `<i-scroll direction="vertical" style="height:300px;border:1px solid var(--line);background:var(--surface)">${rows}</i-scroll>`,
		"A carousel": `<kv-carousel>${slides(4)}</kv-carousel>`,
		"A carousel of banners, without indicators and arrows": `<kv-carousel disabled duration="1000" style="--carousel-arrow-display:none">${slides(3)}</kv-carousel>`,
		"One slide": `<kv-carousel>${slides(1)}</kv-carousel>`,
	},
} satisfies Control;
