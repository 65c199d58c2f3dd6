import { $, type Child } from "../../lib/template";
import type { CreateTournament } from "./create-tournament";
import {
	buyIn,
	fixedPrizes,
	jackpot,
	money,
	prizePool,
} from "./prizes/sections";
import { gameType, settings } from "./settings/sections";
import css from "./style.css?inline";

/** One card of the form; none while nothing is in it. */
function card(form: CreateTournament, name: string, fields: Child[]): Child {
	return (
		fields.some(Boolean) &&
		$("section", { class: "card", key: name }, [
			$("h2", { class: "title" }, [form.t(`sections.${name}`)]),
			fields,
		])
	);
}

function body(form: CreateTournament): Child {
	const { tournament, season } = form;
	if (!tournament || !season) return undefined;
	const { prizeDistributionType } = tournament;
	const isOperator = form.isAdmin || form.isAffiliate;
	return [
		card(form, "entry", [
			buyIn(form),
			prizeDistributionType === "jackpot" && jackpot(form),
			form.isAdmin && fixedPrizes(form),
			form.prizeType === "money" && !form.pickem && money(form),
		]),
		card(form, "game", [
			!(form.predictions || form.pickem || form.guessScore) && gameType(form),
		]),
		card(form, "operators", [isOperator && prizePool(form)]),
		card(form, "rules", [settings(form)]),
	];
}

export default (form: CreateTournament) => [$("style", {}, [css]), body(form)];
