import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { TeamCreationActions } from "./team-creation-actions";

export default (tools: TeamCreationActions) => {
	const { t, team, whiteLabel } = tools;
	const item = (name: string, icon: string, press: () => void) =>
		$("kv-button", { class: "item", transparent: true, "(click)": press }, [
			$("span", { class: "tool" }, [
				$("span", { class: ["icon", name] }, [$("kv-icon", { name: icon })]),
				$("span", { class: "title" }, [t(name)]),
			]),
		]);
	const isStored = team !== undefined && team.id > 0;
	return [
		$("style", {}, [css]),
		whiteLabel &&
			$("div", { class: "helpers" }, [
				isStored
					? item("reset", "ui--revert", () => tools.revert())
					: item("reset", "ui--trash", () => tools.reset()),
				!whiteLabel.savedTeamsOnly &&
					item("save_team", "ui--add-plus", () => tools.saveTeam()),
			]),
	];
};
