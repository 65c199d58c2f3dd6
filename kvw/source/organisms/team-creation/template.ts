import { $ } from "../../lib/template";
import type { TeamCreation } from "./team-creation";

export default (builder: TeamCreation) => [
	$("h2", {}, [builder.tournament?.name]),
	$(
		"kv-button",
		{
			class: "finish_step",
			disabled: builder.cantSubmit,
			loading: builder.team?.$isSubmitting,
			"(click)": () => builder.submit(),
		},
		[builder.t(builder.context === "new" ? "create-team" : "update-team")],
	),
];
