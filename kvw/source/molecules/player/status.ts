import { $, type VNode } from "../../lib/template";

/** Who is in doubt, or out, shows it by a sign as well. */
const signs: Record<string, string> = {
	possible: "?",
	doubtful: "?",
	refuted: "!",
	injured: "!",
	suspended: "!",
	unexpected: "!",
	unavailable: "!",
	on_loan: "!",
};

/** A player's line-up status as a dot, with its word where there is room. Its look is in `status.css`. */
export const statusMark = (status: string, word: string): VNode =>
	$("span", { class: "standing", title: word }, [
		$("kv-bubble", { class: ["status", status], "aria-hidden": "true" }, [
			signs[status],
		]),
		$("span", { class: "word" }, [word]),
	]);
