import { $ } from "../../lib/template";
import { loadFailure } from "../../services/load-failure";
import type { FakeMatch } from "./fake-match";
import { fromFinish } from "./order";
import css from "./style.css?inline";

export default (feed: FakeMatch) => {
	const { hasFailed, realMatches } = feed;
	const style = $("style", {}, [css]);
	if (hasFailed && !realMatches)
		return [style, loadFailure(feed, () => feed.load(), "@failure.unknown")];
	if (!realMatches) return [style, $("kv-loader")];
	return [
		style,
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
	];
};
