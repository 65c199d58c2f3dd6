import { $ } from "../../lib/template";
import type { TournamentStatus as Status } from "../../models/tournament";
import type { TournamentStatus } from "./index";
import css from "./style.css?inline";

const colors: Readonly<Record<Status, string>> = {
	waiting: "success",
	in_progress: "warning",
	pending_confirmation: "darker",
	closed: "danger",
	cancelled: "danger",
};

export default ({ t, tournament }: TournamentStatus) => {
	const status = tournament?.status;
	return [
		$("style", {}, [css]),
		status && $("span", { class: ["status", colors[status]] }, [t(status)]),
	];
};
