import { $, type Child, type VNode } from "../../lib/template";
import type { ChoiceValue } from "../../models/question";
import type { Translate } from "../texts/translation";

const picture = (name: "shirt" | "crest", src?: string) =>
	src && $("img", { class: name, src, alt: "" });

const who = (name: Child, more?: Child) =>
	$("span", { class: "who" }, [
		$("span", { class: "name" }, [name]),
		more && $("span", { class: "more" }, [more]),
	]);

function content(t: Translate, choice: ChoiceValue): Child {
	switch (choice.type) {
		case "realPlayer": {
			const { fullName, positionKey, shirt, team } = choice.player;
			const name = [fullName, positionKey && ` ${t(positionKey)}`];
			return [picture("shirt", shirt), who(name, team)];
		}
		case "realTeam":
			return [picture("crest", choice.team.icon), who(choice.team.name)];
		case "draw":
			return who(t("draw"));
	}
}

/**
 * An answer to a bonus question, wherever it is chosen or shown. The text of a draw is the element's own.
 * Its style sheet lies beside this module.
 */
export const drawChoice = (t: Translate, choice: ChoiceValue): VNode =>
	$("span", { class: "choice" }, [content(t, choice)]);
