/*
 * Draws the whole form for creating a tournament from the state of the form element. One list of
 * sections, worked out anew at each drawing, feeds both the navigation and the cards, so the two
 * cannot disagree. Without a season or a tournament a single card remains, with the choice of
 * sport. Events go to methods of the form, except that questions are written straight into the
 * draft.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { taskFailure } from "../../services/loading/task";
import type { CreateTournament } from "./create-tournament";
import type { Draft } from "./draft";
import { matches } from "./matches";
import {
	access,
	campaign,
	connections,
	copies,
	display,
	duelTypes,
	entryCode,
	lateJoin,
	name,
	qualifications,
	wildcards,
} from "./options/sections";
import {
	buyIn,
	fixedPrizes,
	jackpot,
	money,
	prizePool,
} from "./prizes/sections";
import { gameType, settings } from "./settings/sections";
import css from "./style.css?inline";

/** One card of the form, and its line in the list of them. */
interface Section {
	/**
	 * It serves as the key in both drawings, as data-section on the card, and as what the
	 * navigation hands to reading.go. Except for the game card, it also picks the title text, so a
	 * new id needs a text under "sections.".
	 */
	id: string;
	title: string;
	/**
	 * A field whose condition is not met stands here as a falsy value, which is how a section
	 * without content is recognised.
	 */
	fields: readonly Child[];
	/** Its content brings cards of its own. */
	isBare?: boolean;
}

/**
 * The order decides where several flags are set: a duel comes before predictions, and predictions
 * before guessScore. A pick'em without these flags gets the simple title.
 */
function titleKey(form: CreateTournament): string {
	const { guessScore, headToHead, predictions, userCreatedType } = form;
	if (headToHead)
		return userCreatedType === "draftAndGo"
			? "draft-and-go-tournament"
			: "h2h-tournament";
	if (predictions) return "predictions-title";
	return guessScore ? "guess-score-title" : "simple-tournament";
}

const pickemTabs = (form: CreateTournament): Child =>
	$("kv-tabs", {}, [
		(["2way", "3way"] as const).map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					rounded: true,
					active: tab === form.pickemTab,
					"(click)": () => form.setPickemTab(tab),
				},
				[form.t(tab)],
			),
		),
	]);

/** What shows even without a season to play. */
const choice = (form: CreateTournament): Child[] => [
	form.pickem && pickemTabs(form),
	$("kv-sport-selector", {
		sport: form.sport,
		sports: JSON.stringify(form.sports),
		"(sportChanged)": (event) => form.changeSport(event),
	}),
	form.headToHead &&
		$("p", { class: "soft tips" }, [
			form.t(form.userCreatedType === "draftAndGo" ? "d-go-tips" : "h2h-tips"),
		]),
];

function sectionsOf(form: CreateTournament): Section[] {
	const {
		guessScore,
		headToHead,
		isAdmin,
		isAffiliate,
		pickem,
		predictions,
		t,
	} = form;
	const section = (
		id: string,
		fields: readonly Child[],
		isBare = false,
	): Section => ({ id, title: t(`sections.${id}`), fields, isBare });
	const title = t(titleKey(form));
	const { season, tournament } = form;
	// The builders below need both, so this card is returned early and does not pass the filter at
	// the end.
	if (!tournament || !season)
		return [{ id: "game", title, fields: choice(form) }];
	const isOperator = isAdmin || isAffiliate;
	const isFantasy = !(predictions || pickem || guessScore);
	// The order here is the order on the page. Sections whose fields are all falsy drop out
	// together with their links: for somebody who is neither admin, affiliate nor super admin, all
	// four fields of "operators" are falsy, so neither card nor empty heading remains.
	return [
		{
			id: "game",
			title,
			fields: [
				...choice(form),
				name(form, tournament),
				isFantasy && gameType(form),
				predictions && qualifications(form, tournament),
			],
		},
		section("entry", [
			buyIn(form),
			access(form, tournament),
			entryCode(form, tournament),
			tournament.prizeDistributionType === "jackpot" && jackpot(form),
			isAdmin && fixedPrizes(form),
			form.prizeType === "money" && !pickem && money(form),
		]),
		section("operators", [
			form.user?.isSuperAdmin && connections(form),
			isOperator && prizePool(form),
			isOperator && display(form, tournament),
			isAdmin && campaign(form, tournament),
		]),
		section("matches", [matches(form, season)], pickem),
		section("rules", [
			headToHead && duelTypes(form),
			settings(form),
			headToHead && copies(form, tournament),
			form.hasLineUps && lateJoin(form, tournament),
			form.hasLineUps && wildcards(form, tournament),
		]),
		section(
			"questions",
			[form.hasQuestions && questions(form, tournament)],
			true,
		),
	].filter(({ fields }) => fields.some(Boolean));
}

/**
 * It may stand below sectionsOf, although a const cannot be used before its line has run, because
 * sectionsOf is called only when the form is drawn, after the module has loaded.
 */
const questions = (form: CreateTournament, tournament: Draft): Child =>
	$("kv-questions-create", {
		season: form.season,
		sport: tournament.sport,
		tournament,
		"(questionsChanged)": ({ questions }) => {
			// The copy keeps the draft's list apart from the element's own array; the questions in
			// it are still the same objects.
			tournament.questions = [...questions];
		},
	});

const card = ({ id, title, fields, isBare }: Section): VNode =>
	$(
		"section",
		{ key: id, class: isBare ? "part" : "card part", "data-section": id },
		[$("h2", { class: "title" }, [title]), fields],
	);

/** The way to each section; the one that is being read is marked. */
const list = (form: CreateTournament, sections: readonly Section[]): Child =>
	$("nav", { class: "sections", "aria-label": form.t("sections.title") }, [
		sections.map(({ id, title }) =>
			$(
				"button",
				{
					key: id,
					class: "plain",
					type: "button",
					"aria-current":
						id === (form.reading.section ?? sections[0]?.id) && "true",
					"(click)": () => form.reading.go(id),
				},
				[title],
			),
		),
	]);

/** What it costs to enter, and the button. A pick'em is made by the button below its rows. */
function total(form: CreateTournament, tournament: Draft): Child {
	const { isBusy, missing, predictions, t } = form;
	// A press on a disabled button meets the bar behind it: people want to know what is missing.
	const explain = ({ currentTarget, target }: Event) => {
		// A press on the sum, on the text or on an enabled button bubbles up with another target
		// and explains nothing.
		if (target === currentTarget) form.showMissing();
	};
	// This stands outside the form element, so its button has to call submit itself.
	return $("aside", {}, [
		$("kv-action-bar", { class: "card total", "(click)": explain }, [
			$("div", { class: "sum" }, [
				$("span", {}, [t("total")]),
				$("b", { class: "amount" }, [form.money(tournament.totalCost)]),
			]),
			missing && $("p", { class: "why" }, [form.missingText]),
			$(
				"kv-button",
				{
					slot: "action",
					accent: true,
					disabled: Boolean(missing) || isBusy,
					loading: form.isSaving,
					"(click)": () => form.submit(),
				},
				[t(predictions ? "create_prediction" : "submit_button")],
			),
		]),
	]);
}

export default (form: CreateTournament) => {
	const { pickem, season, tournament } = form;
	const sections = sectionsOf(form);
	// Both are needed for the navigation and the total, and the check also lets TypeScript accept
	// the tournament passed to total.
	const isComplete = season && tournament;
	// The form is inert only when it is locked and has a tournament; without one, the choice of
	// sport stays within reach.
	return [
		$("style", {}, [css]),
		$("div", { class: { "long-form": true, alone: pickem } }, [
			isComplete && list(form, sections),
			$(
				"form",
				{
					novalidate: true,
					inert: form.isLocked && Boolean(tournament),
					"(submit)": (event) => {
						// Without this the browser would send the form itself and load a page
						// anew, for instance after Enter in a field.
						event.preventDefault();
						form.submit();
					},
				},
				[taskFailure([form.start, form.offer]), sections.map(card)],
			),
			isComplete && !pickem && total(form, tournament),
		]),
	];
};
