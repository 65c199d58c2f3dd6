import { $ } from "../../lib/template";
import { failureKey } from "../../services/failure";
import { finish } from "./screen/finish";
import { lineUp } from "./screen/line-up";
import { players } from "./screen/players";
import css from "./style.css?inline";
import type { TeamCreation } from "./team-creation";

const failure = (builder: TeamCreation) =>
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		$("p", {}, [builder.t(`@${failureKey(builder.failure)}`)]),
		$("kv-button", { primary: true, "(click)": () => builder.init() }, [
			builder.t("@failure.again"),
		]),
	]);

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
