/*
 * Shows the player statistics of a duel that has started, with chips to narrow them to one
 * position and tabs to change the team. Both choices live on the screen as `position` and
 * `active`; a click stores the new value and renders again, which hands it to the tables. There is
 * one table for each batch of the match, all for the same side and position.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import type { LiveResults } from "./live-results";

const chip = (
	screen: LiveResults,
	position: string | undefined,
	content: Child,
) =>
	$(
		"kv-chip",
		{
			key: position ?? "all",
			type: "radio",
			checked: screen.position === position,
			"(toggle)": () => {
				// Undefined is a choice as well: it checks the chip for all positions.
				screen.position = position;
				screen.render();
			},
		},
		[content],
	);

function positions(screen: LiveResults, season: Season): Child {
	const { t } = screen;
	// Blank positions are dropped before counting, since a single one leaves nothing to choose.
	const all = (season.league?.positions ?? []).filter(Boolean);
	// In curling everybody does everything.
	if (all.length < 2 || season.sport === "curling") return undefined;
	return $(
		"div",
		{ class: "positions", role: "radiogroup", "aria-label": t("positions") },
		[
			chip(screen, undefined, t("all_positions")),
			all.map((position) =>
				chip(screen, position, [
					t(season.positionKey(position)),
					$("kv-popover", { padded: true }, [
						t(season.positionKey(position, "long")),
					]),
				]),
			),
		],
	);
}

const sides = (screen: LiveResults, match: RealMatch): Child =>
	$("kv-tabs", { direction: "row" }, [
		match.teams.map((team, index) => {
			const side = index === 0 ? "home" : "away";
			return $(
				"kv-tab",
				{
					key: team.id,
					active: screen.active === side,
					"(click)": () => {
						screen.active = side;
						screen.render();
					},
				},
				[
					$("img", { src: team.icon, alt: "" }),
					$("span", { class: "name" }, [team.name]),
				],
			);
		}),
	]);

/** The parts of a match whose statistics are kept apart; most have but one, without a number. */
function batchesOf({ realPlayerMatchStats: stats }: RealMatch) {
	// Null and undefined both mean no batch, and would otherwise count as two: null, undefined and
	// 1 leave two entries, not three.
	const batches = new Set(stats.map(({ batch }) => batch ?? undefined));
	// Without any statistics there is still one entry, so that a table is drawn.
	return batches.size
		? [...batches].sort((a = 0, b = 0) => a - b)
		: [undefined];
}

/** What the players of a duel have done, one team at a time. */
export function statistics(screen: LiveResults, season: Season): Child {
	const { active, match, position, t } = screen;
	if (!season.isDuel || !match?.status || !match.isStarted) return undefined;
	return $("section", { class: "card statistics" }, [
		$("header", {}, [
			$("h2", { class: "section-title" }, [t("player_stats")]),
			positions(screen, season),
		]),
		sides(screen, match),
		batchesOf(match).map((batch) => [
			Boolean(batch) &&
				$("h3", { key: `header ${batch}`, class: "section-title" }, [
					t(`batch_header.${season.sport}`, { batch }),
				]),
			$("kv-player-stats-table", {
				key: `${match.id} ${batch}`,
				season,
				match,
				side: active,
				position,
				batch,
			}),
		]),
	]);
}
