/*
 * Draws the entry's line-up as one card with a row for each membership that has a player. lineUp
 * takes the memberships from the screen in their sorted order, row looks up the books about the
 * player, and player and fixture fill in the content. A row with books is an accordion that opens
 * onto its prices, and what is picked there goes back to the screen through the shared slip.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { RealTeam } from "../../models/real-team";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { sharedSlip } from "../../services/shared-slip";
import type { Congrats } from "./congrats";

/** The two teams of his match, his own marked, and when it is played. */
function fixture(
	{ round, t, tournament }: Congrats,
	member: RealTeamMembership,
): Child[] {
	const { realTeam } = member;
	const match = member.match(tournament, round);
	// The name is marked when it belongs to the very same team object as the member's.
	const name = (team?: RealTeam) =>
		$("span", { class: { active: team === realTeam } }, [team?.name]);
	// Without a match that has a home team, the member's own team comes first and then whatever
	// opponent the membership knows.
	const [home, away] = match?.homeTeam
		? [match.homeTeam, match.awayTeam]
		: [realTeam, member.opponent(tournament, round)];
	// A missing match is treated as a duel without a date, which reads "(GW- )".
	const { gameweek = "", isDuel = true, startTime } = match ?? {};
	return [
		// In a race all teams take part.
		isDuel ? [name(home), ` ${t("vs")} `, name(away)] : name(realTeam),
		" ",
		$("span", { class: "when" }, [
			`(GW-${gameweek} ${startTime?.format("l") ?? ""})`,
		]),
	];
}

function player(
	screen: Congrats,
	member: RealTeamMembership,
	books: readonly Book[],
): Child[] {
	const { t } = screen;
	const captaincy = screen.captaincy(member);
	return [
		$("img", { class: "shirt", src: member.realTeam?.shirt, alt: "" }),
		$("div", { class: "who" }, [
			$("div", { class: "name" }, [
				$("b", {}, [member.fullName]),
				$("span", { class: "soft" }, [t(member.positionKey() ?? "")]),
				captaincy && $("span", { class: "captaincy" }, [t(captaincy)]),
			]),
			$("div", { class: "match soft" }, fixture(screen, member)),
		]),
		books.length > 0 &&
			$("div", { class: "count" }, [
				t("odds_count"),
				$("b", {}, [books.length]),
				$("kv-icon", { name: "ui--expand" }),
			]),
		$("div", { class: "values" }, [
			$("span", { class: "form" }, [`${member.displayForm} ${t("pts")}`]),
			$("span", { class: "price" }, [screen.formatPrice(member)]),
		]),
	];
}

function row(screen: Congrats, member: RealTeamMembership): Child {
	const { realPlayer } = member;
	// A membership without a player leaves no row, but its cost is still in the total, which comes
	// from the team.
	if (!realPlayer) return undefined;
	const books = screen.booksForPlayer(realPlayer);
	const content = player(screen, member, books);
	const key = member.id;
	// Without prices there is nothing to open.
	if (!books.length) return $("div", { key, class: "player" }, content);
	// Two events come back from the books: slipChanged stores the new slip on the screen, and
	// slip:changed opens it.
	return $("kv-accordion", { key }, [
		$("div", { slot: "header", class: "player" }, content),
		$("kv-books", {
			player: realPlayer,
			"[books]": books,
			"(slip:changed)": () => screen.openBetslip(),
			...sharedSlip(screen),
		}),
	]);
}

/** The players of the entry, with what they cost and how they are doing. */
export function lineUp(screen: Congrats): Child {
	const { realTeamMemberships, t, totalCost } = screen;
	// The memberships are emptied whenever the screen reloads, so there is no card until an entry
	// has arrived.
	if (!realTeamMemberships.length) return undefined;
	// On narrow screens the section is hidden rather than left out when another tab is chosen. The
	// total is left out when it is 0 or unknown, and otherwise has one decimal: 100 reads
	// "100.0M".
	return $(
		"section",
		{ class: "line-up", hidden: !screen.shows("your_team") },
		[
			$("header", { class: "heading" }, [
				$("h2", { class: "title" }, [t("your_team")]),
				$("p", { class: "soft" }, [t("your_team_subheader")]),
			]),
			$("div", { class: "card" }, [
				$("div", { class: "labels" }, [
					Boolean(totalCost) &&
						$("span", { class: "total" }, [
							`${t("total_price")} `,
							$("b", {}, [`${totalCost?.toFixed(1)}M`]),
						]),
					$("span", { class: "form" }, [t("form")]),
					$("span", { class: "price" }, [t("price")]),
				]),
				realTeamMemberships.map((member) => row(screen, member)),
			]),
		],
	);
}
