import { $ } from "../../lib/template";
import { retry } from "../../services/loading/load-failure";
import { failureKey } from "../../services/network/failure";
import { deadEnd, isUnknownGame } from "../../services/tournaments/dead-end";
import { CLOSED } from "./closing";
import { finish } from "./screen/finish";
import { lineUp } from "./screen/line-up";
import { players } from "./screen/players";
import css from "./style.css?inline";
import type { TeamCreation } from "./team-creation";

/** Why the builder could not start, and the way on: to log in, to other tournaments, or once more. */
function failure(builder: TeamCreation) {
	const { failure: reason, t } = builder;
	const key = failureKey(reason);
	const text = t(`@${key}`, {}, "") ? `@${key}` : "@failure.unknown";
	if (key === CLOSED || isUnknownGame(reason)) return deadEnd(builder, text);
	const isGuest = key === "user.not_logged_in";
	const again = () => builder.init();
	// Whoever has closed the log-in gets it back by this very button alone.
	const press = isGuest ? { "(click)": again } : retry(again);
	return $("div", { class: isGuest ? "empty" : "failure", role: "alert" }, [
		$("kv-icon", { name: isGuest ? "ui--lock" : "ui--warning" }),
		$("p", {}, [t(text)]),
		$("kv-button", { key, primary: true, ...press }, [
			t(isGuest ? "@header.log_in" : "@failure.again"),
		]),
	]);
}

export default (builder: TeamCreation) => {
	const style = $("style", {}, [css]);
	if (builder.failure) return [style, failure(builder)];
	return [
		style,
		players(builder),
		$("kv-tournament-info-small", {
			class: "mobile",
			tournament: builder.tournament,
		}),
		lineUp(builder),
		finish(builder),
	];
};
