/*
 * Builds one row of the lobby's table from a group of tournaments and the one of them that is
 * shown. The group supplies the price chips, the row's key and its selected state, while the shown
 * tournament supplies the other cells. As the key is the group's first member, choosing another
 * price keeps the same row. The list is passed through for texts, money and click handlers, and
 * also serves as the visitor whose teams and tickets are looked up. Without a shown tournament
 * there is no row.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { noticeOf } from "../../molecules/tournament-status/notice";
import { serverNow } from "../../services/network/server-time";
import screen from "../../services/page/screen";
import { hasTicket, teamsIn } from "./entry";
import type { TournamentList } from "./tournament-list";

const SHORT_AMOUNT = "currency.amount_short";
const DAY = 24;

/** More prices than these have two lines. */
const MANY = 4;

/** A ticket on a slanted band, over the corner of what it pays for. */
const ticketMark = (): VNode =>
	$("span", { class: "ticket" }, [$("kv-icon", { name: "ui--ticket2" })]);

/**
 * Only a tournament with exactly one season has that league's icon; none or several get the cup.
 */
function picture({ seasons = [] }: Tournament): VNode {
	const [first, second] = seasons;
	return second || !first
		? $("kv-icon", { class: "picture", name: "cups--multiple_v2" })
		: $("img", { class: "picture", src: first.icon, alt: "" });
}

const information = (list: TournamentList, tournament: Tournament) =>
	$(
		"kv-col",
		{ class: "name hide-label", role: "rowheader", header: list.t("name") },
		[
			tournament.isPinned && $("kv-ribbon", {}, [list.t("top")]),
			picture(tournament),
			$("div", { class: "about" }, [
				$("button", { type: "button", class: "plain headline" }, [
					tournament.name,
				]),
				$("span", { class: "leagues" }, [tournament.leagueNames]),
				$("kv-tournament-labels", {
					tournament,
					"[tournaments]": list.tournaments,
				}),
			]),
			screen.isMobile &&
				$("kv-bubble", { class: "info", subtle: true }, [list.t("info")]),
		],
	);

/**
 * One chip for each member, even if there is only one. The chip gets the click event along with
 * its member because it lies within a row that has a click handler of its own.
 */
const buyIns = (list: TournamentList, group: Tournament[], shown: Tournament) =>
	$(
		"kv-col",
		{ class: "buyIn hide-label", role: "cell", header: list.t("buy_in") },
		[
			$(
				"div",
				{ class: "prices", role: "radiogroup", "aria-label": list.t("buy_in") },
				group.map((member) => {
					// Asked for each member, as a ticket may be valid for one price and not for
					// another. It is also false once the visitor can't enter that member.
					const isPaid = hasTicket(list, member);
					return $(
						"kv-chip",
						{
							key: member,
							type: "radio",
							class: { "with-ticket": isPaid },
							checked: member === shown,
							"(click)": (event) => list.clickChip(event, member),
						},
						[
							member.cost === 0
								? list.t("free")
								: list.money(member.cost, SHORT_AMOUNT),
							isPaid && ticketMark(),
						],
					);
				}),
			),
		],
	);

function prize(list: TournamentList, tournament: Tournament): Child {
	const { hasPrizes, prizePool, prizeText } = tournament;
	return hasPrizes
		? $("span", { class: "in-kind", title: prizeText }, [prizeText])
		: list.money(prizePool, SHORT_AMOUNT);
}

/**
 * A dummy shows its number of qualifiers, or 0. Otherwise a limit gives 12/100, which may break
 * after the slash, and no limit gives the bare count.
 */
function entrants(tournament: Tournament): Child {
	const { details, fantasyTeamsCount = 0, maxFantasyTeams } = tournament;
	if (tournament.isDummy) return details?.qualifiers ?? 0;
	return maxFantasyTeams
		? $("span", {}, [`${fantasyTeamsCount}/`, $("wbr"), maxFantasyTeams])
		: fantasyTeamsCount;
}

/** Its title is shown by the style sheet where the table has no head. */
const figure = (list: TournamentList, name: string, value: Child): VNode =>
	$(
		"kv-col",
		{
			class: [name, "figure hide-label"],
			role: "cell",
			header: list.t(name),
		},
		[value],
	);

/**
 * Counts down to a start that is less than a day ahead, and otherwise writes the date. The
 * difference is cut to whole hours: 23 hours 59 minutes gives 23 and a countdown, exactly 24 hours
 * gives the date.
 */
function start({ startTime, status }: Tournament) {
	if (!startTime) return null;
	const now = serverNow();
	const isSoon =
		status === "waiting" &&
		startTime.isAfter(now) &&
		startTime.diff(now, "hour") < DAY;
	return isSoon
		? $("kv-count-down", { minimal: true, time: startTime.valueOf() })
		: $("time", { datetime: startTime.toISOString() }, [
				startTime.format("DD. MMMM HH:mm"),
			]);
}

/**
 * The caller decides whether the visitor can enter, so that the label, the look and the link agree
 * with the rest of the cell. The click is stopped here, or it would count as a click on the row
 * too.
 */
function entryButton(
	list: TournamentList,
	tournament: Tournament,
	canEnter: boolean,
): VNode {
	const isPaid = hasTicket(list, tournament);
	return $(
		"kv-button",
		{
			class: { participate: true, ico: canEnter, "with-ticket": isPaid },
			accent: canEnter,
			bordered: !canEnter,
			href: list.linkToTournament(tournament, canEnter),
			"ga-category": "createTeam",
			"ga-action": "init",
			"ga-label": tournament.id,
			"ga-prevent": tournament.type !== "fantasy" || !canEnter ? "true" : null,
			"(click)": (event) => event.stopPropagation(),
		},
		canEnter
			? [
					$("span", {}, [
						`${list.t("participation_options.participate")} (`,
						list.money(tournament.cost),
						")",
					]),
					isPaid && ticketMark(),
				]
			: [list.t("participation_options.open")],
	);
}

function entry(list: TournamentList, tournament: Tournament): VNode {
	const { entriesPerUser, isDummy, status } = tournament;
	const canEnter = list.canParticipate(tournament);
	// Late means that the tournament runs and can still be entered. A notice takes precedence over
	// it below.
	const isLate = status === "in_progress" && canEnter;
	const notice = noticeOf(tournament);
	const own = teamsIn(list, tournament).length;
	// Without a finite limit, two teams of one's own read 2/∞.
	const limit = Number.isFinite(entriesPerUser) ? entriesPerUser : "∞";
	return $("kv-col", { class: "entry hide-label", role: "cell" }, [
		!isDummy &&
			$("div", { class: "action" }, [
				own > 0 && $("span", { class: "own" }, [`${own}/${limit}`]),
				entryButton(list, tournament, canEnter),
			]),
		notice || isLate
			? $("div", { class: "start" }, [
					start(tournament),
					$("span", { class: notice ? "notice" : "late" }, [
						list.t(notice ?? "late_join"),
					]),
				])
			: start(tournament),
	]);
}

/** The row of a group, showing one of its tournaments. */
export default (
	list: TournamentList,
	group: Tournament[],
	tournament?: Tournament,
): VNode | undefined =>
	tournament &&
	$(
		"kv-row",
		{
			key: group[0],
			role: "row",
			class: {
				entered: teamsIn(list, tournament).length > 0,
				many: group.length > MANY,
				pinned: tournament.isPinned,
				selected: list.isSelected(group),
			},
			"(click)": () => list.clickRow(tournament),
		},
		[
			information(list, tournament),
			buyIns(list, group, tournament),
			figure(list, "prize_short", prize(list, tournament)),
			figure(
				list,
				"duration",
				$("kv-tournament-duration", { transparent: true, tournament }),
			),
			figure(list, "teams", entrants(tournament)),
			entry(list, tournament),
		],
	);
