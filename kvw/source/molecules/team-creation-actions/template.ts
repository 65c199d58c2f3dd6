/*
 * Draws the row of tools from the state of the element. The brand, the entry, the quiz check and
 * the filling flag decide which buttons appear and how, and a press calls back into the element,
 * which emits the event. Without a loaded brand there are no buttons, only the style and what
 * taskFailure gives for the load.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { taskFailure } from "../../services/loading/task";
import css from "./style.css?inline";
import type { TeamCreationActions } from "./team-creation-actions";

interface Tool {
	/** Its class, by which others find the tool. */
	name: string;
	icon: string;
	/** The title's key, where it isn't the name. */
	title?: string;
	press: () => void;
	mark?: Child;
	isBusy?: boolean;
}

export default (tools: TeamCreationActions) => {
	const { t, team, whiteLabel } = tools;
	// The name is both the button's class and, by default, the key of its title.
	const tool = ({
		name,
		icon,
		title = name,
		press,
		mark,
		isBusy,
	}: Tool): VNode =>
		$(
			"kv-button",
			{ class: ["item", name], transparent: true, "(click)": press },
			[
				$("span", { class: "tool" }, [
					$("span", { class: "icon" }, [
						isBusy ? $("kv-loader") : $("kv-icon", { name: icon }),
					]),
					$("span", { class: "title" }, [t(title), mark]),
				]),
			],
		);

	// Passes the event on, so that the element can stop it before it reaches the surrounding
	// button.
	const about = $(
		"span",
		{ class: "about", "(click)": (event) => tools.aboutAutocomplete(event) },
		["?"],
	);
	// An id of 5 counts as stored and gets revert; -5, or no entry at all, gets reset. Both
	// buttons carry the class "reset", so a lookup by class finds either.
	const isStored = team !== undefined && team.id > 0;
	const hasTemplates = !whiteLabel?.savedTeamsOnly;
	return [
		$("style", {}, [css]),
		taskFailure(tools.brand),
		whiteLabel &&
			$("div", { class: "helpers" }, [
				isStored
					? tool({
							name: "reset",
							icon: "ui--revert",
							press: () => tools.revert(),
						})
					: tool({
							name: "reset",
							icon: "ui--trash",
							press: () => tools.reset(),
						}),
				hasTemplates &&
					tool({
						name: "save_team",
						icon: "ui--add-plus",
						press: () => tools.saveTeam(),
					}),
				hasTemplates &&
					tool({
						name: "saved_teams",
						icon: "ui--download",
						title: "saved-teams",
						press: () => tools.showSavedTeams(),
					}),
				tool({
					name: "autocomplete",
					icon: "ui--bolt",
					press: () => tools.sendAutocomplete(),
					mark: tools.isShowAboutAutocomplete && about,
					isBusy: tools.filling,
				}),
				tools.hasQuiz &&
					tool({
						name: "ask_coach",
						icon: "ui--coach",
						title: "quizard",
						press: () => tools.toggleQuizard(),
					}),
			]),
	];
};
