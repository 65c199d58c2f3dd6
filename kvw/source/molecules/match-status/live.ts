import { $ } from "../../lib/template";

/** What is going on now. */
export const live = (word: string) =>
	$("span", { class: "live-pill" }, [$("kv-icon", { name: "ui--live" }), word]);
