import { $ } from "../../lib/template";
import { config } from "../../services/config";
import { failureKey } from "../../services/network/failure";
import { ROUTER } from "../../services/router";
import { CLOSED } from "./closing";
import { finish } from "./screen/finish";
import { lineUp } from "./screen/line-up";
import { players } from "./screen/players";
import css from "./style.css?inline";
import type { TeamCreation } from "./team-creation";

/** Why the builder could not start, and the way on: to log in, to another tournament, or once more. */
function failure(builder: TeamCreation) {
	const { t } = builder;
	const key = failureKey(builder.failure);
	const isGuest = key === "user.not_logged_in";
	const isClosed = key === CLOSED;
	const leave = () => config.navigate(ROUTER.link("tournaments"));
	return $("div", { class: isGuest ? "empty" : "failure", role: "alert" }, [
		$("kv-icon", { name: isGuest ? "ui--lock" : "ui--warning" }),
		$("p", {}, [t(`@${key}`, {}, t("@failure.unknown"))]),
		isClosed
			? $("kv-button", { primary: true, "(click)": leave }, [
					t("@navigation.tournaments"),
				])
			: $("kv-button", { primary: true, "(click)": () => builder.init() }, [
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
