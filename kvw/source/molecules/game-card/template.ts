/*
 * Draws a game card: the progress badge, the name with its leagues, and the facts on cost,
 * standing, prizes and winnings. The default export decides which facts apply to the tournament
 * and leaves the parts to small helpers. They read the user's teams from the card, best rank
 * first, so the first team stands for the user's best result. What is marked "detail" is the part
 * that a brief card can do without.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { ordinal } from "../../services/texts/ordinal";
import { entryLink } from "../../services/tournaments/tournament-links";
import type { GameCard } from "./game-card";
import css from "./style.css?inline";

const fact = (title: string, value: Child, name?: "detail"): VNode =>
	$("div", { class: ["fact", name] }, [
		$("span", { class: "soft" }, [title]),
		$("strong", {}, [value]),
	]);

/**
 * Cross-country tournaments show the score of the best team where others have their labels, and
 * nothing there if the user has no team.
 */
function about(card: GameCard, tournament: Tournament): VNode {
	const [season] = tournament.seasons ?? [];
	const [best] = card.userTeams;
	return $("div", { class: "about" }, [
		// The keyboard's way to what a click on the card does.
		$(
			"button",
			{ class: "plain name", type: "button", title: tournament.name },
			[
				season && $("img", { src: season.icon, alt: "" }),
				$("strong", {}, [tournament.name]),
			],
		),
		$("div", { class: "kind" }, [
			$(
				"div",
				{
					class: "leagues soft",
					title: tournament.leagueNames,
					"(click)": (event) => card.showLeagues(event),
				},
				[tournament.leagueNames],
			),
			tournament.sport === "cc_ski"
				? best && fact(card.t("your_score"), best.totalScore)
				: $("kv-tournament-labels", {
						tournament,
						"[tournaments]": card.satellite ? [card.satellite] : [],
					}),
		]),
	]);
}

/**
 * A missing rank means no standing at all. Rank 2 among 20 teams gives the second cup and
 * "2nd/20"; from rank 4 on there is no cup.
 */
function standing(card: GameCard, tournament: Tournament): Child {
	const [best] = card.userTeams;
	if (!best?.rank) return null;
	return $("div", { class: "fact" }, [
		best.rank <= 3 && $("kv-icon", { name: `cups--${best.rank}` }),
		$("span", { class: "soft" }, [card.t("your_rank")]),
		$("strong", { class: { accent: tournament.userId } }, [ordinal(best.rank)]),
		`/${tournament.fantasyTeamsCount ?? 0}`,
	]);
}

/**
 * Rank and score are set as innerHTML because their texts come as markup from t.html; the stage's
 * text is plain.
 */
const stages = (card: GameCard): Child =>
	card.stageResults.map((result) =>
		$("div", { key: result.stage, class: "stage detail" }, [
			$("span", {}, [card.t("stage_results.stage", result)]),
			$("span", {}, [
				{ "[innerHTML]": card.t.html("stage_results.rank", result) },
			]),
			$("span", {}, [
				{ "[innerHTML]": card.t.html("stage_results.score", result) },
			]),
		]),
	);

/**
 * The click must not reach the card around the button, which has a click action of its own.
 * Forecasts link to their own entry page, other games to one that carries a line-up token.
 */
function addButton(card: GameCard, tournament: Tournament): VNode {
	const { isForecast, type } = tournament;
	return $(
		"kv-button",
		{
			class: "small detail",
			accent: true,
			href: isForecast ? entryLink(tournament) : card.participateLink,
			"(click)": (event) => event.stopPropagation(),
		},
		[card.t(type === "prediction" ? "add_new_prediction" : "add_team")],
	);
}

export default (card: GameCard) => {
	const { money, t, tournament, userTeams } = card;
	// Until a tournament is set there is nothing but the styles, and the code below can rely on
	// having one.
	if (!tournament) return [$("style", {}, [css])];
	const { hasPrizes, prizePool, sport, status } = tournament;
	const isClosed = status === "closed";
	// A closed tournament without winnings is marked as payed, but not as won.
	const hasWon = isClosed && card.payout > 0;
	// Prizes in kind replace the pool, and a pool of exactly 0 hides both its size and the
	// winnings. The same hasPrizes decides below whether the entry shows the buy-in or the full
	// cost.
	const hasPool = !hasPrizes && prizePool !== 0;
	// For other sports the list stays empty, and its length of 0 also switches the "col" class
	// off.
	const results = sport === "horses" ? card.stageResults : [];
	return [
		$("style", {}, [css]),
		$("kv-tournament-progress", { tournament }),
		about(card, tournament),
		$("div", { class: "facts" }, [
			// Where the badge that says it is out of sight.
			status === "cancelled" &&
				$("strong", { class: "off" }, [t("@tournament_statuses.cancelled")]),
			fact(
				t("buy_in"),
				money(hasPrizes ? tournament.buyIn : tournament.cost),
				"detail",
			),
			sport !== "cc_ski" &&
				$("div", { class: "line detail" }, [
					fact(t("your_teams"), userTeams.length),
					fact(t("your_best_score"), userTeams[0]?.totalScore),
				]),
			$("div", { class: { line: true, live: true, col: results.length } }, [
				standing(card, tournament),
				results.length > 0 && stages(card),
				hasPool &&
					sport !== "cycling_vm" &&
					fact(t("prizepool"), money(prizePool), "detail"),
			]),
			$(
				"div",
				{ class: { line: true, payout: true, payed: isClosed, won: hasWon } },
				[
					hasPool &&
						fact(
							t(isClosed ? "final_payout" : "current_payout"),
							money(card.payout),
						),
					card.canParticipate && addButton(card, tournament),
				],
			),
		]),
	];
};
