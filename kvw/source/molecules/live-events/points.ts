import { $, type Child } from "../../lib/template";

/** What an event is worth, in brackets. */
export const points = (score: number, text: string): Child =>
	$("span", { class: { points: true, negative: score < 0 } }, [`(${text})`]);
