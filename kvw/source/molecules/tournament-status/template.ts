/*
 * Shows a tournament's status as one translated word in a span, with a colour class looked up by
 * status.
 */
import { $ } from "../../lib/template";
import type { TournamentStatus as Status } from "../../models/tournament";
import css from "./style.css?inline";
import type { TournamentStatus } from "./tournament-status";

/**
 * The Record type makes a status without a class a compile error.
 */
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
