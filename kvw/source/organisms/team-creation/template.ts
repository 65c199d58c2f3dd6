import { $ } from "../../lib/template";
import { failureKey } from "../../services/failure";
import { finish } from "./screen/finish";
import { lineUp } from "./screen/line-up";
import { players } from "./screen/players";
import css from "./style.css?inline";
import type { TeamCreation } from "./team-creation";

/** Why the builder could not start. A guest who wants to change an entry has only to log in. */
function failure(builder: TeamCreation) {
	const { t } = builder;
	const key = failureKey(builder.failure);
	const isGuest = key === "user.not_logged_in";
	return $("div", { class: isGuest ? "empty" : "failure", role: "alert" }, [
		$("kv-icon", { name: isGuest ? "ui--lock" : "ui--warning" }),
		$("p", {}, [t(`@${key}`, {}, t("@failure.unknown"))]),
		$("kv-button", { primary: true, "(click)": () => builder.init() }, [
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
