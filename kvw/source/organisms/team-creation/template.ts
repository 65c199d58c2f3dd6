import { $ } from "../../lib/template";
import { failureKey } from "../../services/failure";
import type { TeamCreation } from "./team-creation";

export default (builder: TeamCreation) => {
	const { context, failure, t, team, tournament } = builder;
	if (failure)
		return [
			$("div", { class: "failure" }, [
				$("p", {}, [t(`@${failureKey(failure)}`)]),
				$("kv-button", { "(click)": () => builder.init() }, [
					t("@failure.again"),
				]),
			]),
		];
	return [
		$("h2", {}, [tournament?.name]),
		builder.fantasyPlayerCollection &&
			$(
				"kv-button",
				{
					class: "finish_step",
					disabled: builder.cantSubmit,
					loading: team?.$isSubmitting,
					"(click)": () => builder.submit(),
				},
				[t(context === "new" ? "create-team" : "update-team")],
			),
	];
};
