/*
 * Draws the loaded matches of a round as cards, each with its status above its live events, in the
 * order fromFinish gives, and a loader while the task waits.
 */
import { $ } from "../../lib/template";
import { show } from "../../services/loading/task";
import type { FakeMatch } from "./fake-match";
import { fromFinish } from "./order";
import css from "./style.css?inline";

export default (feed: FakeMatch) => [
	$("style", {}, [css]),
	show(
		feed.loading,
		({ realMatches }) =>
			fromFinish(realMatches).map((match) =>
				$("section", { key: match.id, class: "card" }, [
					$("kv-match-status", { match }),
					$("kv-live-events", {
						match,
						// What the card reads may be new, and the order with it.
						"(matchChanged)": () => feed.render(),
					}),
				]),
			),
		{ waiting: () => $("kv-loader") },
	),
];
