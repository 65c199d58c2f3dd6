import { $, type Child, type VNode } from "../../../lib/template";
import "../../dream-team-list/dream-team-list";
import type { TeamCreation } from "../team-creation";

interface Panel {
	/** Whichever of them is open closes the others. */
	name: string;
	class: string;
	title: string;
	content: Child;
}

function fixtures(builder: TeamCreation): Child {
	const { fixtureRound, gwAsDate, seasons, sport, tournament } = builder;
	const { currentGameweek, gameweeks = [] } = tournament ?? {};
	const round = fixtureRound ?? builder.round;
	return [
		gameweeks.length > 1 &&
			$("kv-gameweeks", {
				tournament,
				"current-gameweek": currentGameweek,
				"[gameweeks]": gameweeks,
				"gw-as-date": gwAsDate,
				"[season]": seasons?.[0],
				"custom-matches": builder.skiSport,
				gameweek: round,
				"gameweek-size": gwAsDate ? "" : "xs",
				"(gameweekChanged)": ({ gameweek }) =>
					builder.setFixtureRound(gameweek),
			}),
		$("slot", { name: "fixtures-top" }),
		$("kv-fixtures", { round, tournament, sport, "disable-select": true }),
	];
}

function payment({ t }: TeamCreation): Child {
	const address = t("@footer.support-email");
	return $("p", {}, [
		`${t("payment_info")} `,
		$("a", { class: "info-email", href: `mailto:${address}` }, [`${address}.`]),
	]);
}

function panels(builder: TeamCreation): (Panel | false)[] {
	const { matchCollection, openAccordion, sport, t, tournament } = builder;
	// The last one that is over has a dream team; before that, people wait for the first.
	const { endedGameweek, gameweeks: [firstRound] = [] } = matchCollection ?? {};
	const isHorses = sport === "horses";
	return [
		isHorses && {
			name: "info_battle",
			class: "scoring",
			title: t("payment_info_header"),
			content: payment(builder),
		},
		{
			name: "fixtures",
			class: "fixtures",
			title: t("fixtures"),
			content: fixtures(builder),
		},
		{
			name: "overview",
			class: "overview",
			title: t("overview"),
			content:
				openAccordion === "overview" &&
				$("kv-dashboard-tournament-info", { tournament, "no-header": true }),
		},
		builder.user?.role === "tester" && {
			name: "dream_team",
			class: "dream-team",
			title: t("dream_team", { round: endedGameweek ?? firstRound }),
			content: $("kv-dream-team-list", {
				key: tournament,
				gameType: tournament?.gameType,
				matchCollection,
			}),
		},
		{
			name: "rules",
			class: "rules",
			title: t("rules"),
			content: $("slot", { name: "rules" }, [$("kv-rules", { tournament })]),
		},
		{
			name: "scoring_system",
			class: "scoring",
			title: t("scoring_system"),
			content: isHorses
				? $("kv-sport-rules-horses", { displayAsList: true })
				: $("kv-sport-rules", { sport, matchCollection }),
		},
	];
}

/** A chapter moves up when one above it closes, on wide screens even below the card that stays there. */
function keepInSight(builder: TeamCreation, chapter: Element): void {
	builder.render(() =>
		requestAnimationFrame(() => {
			const card = builder.shadowRoot?.querySelector(".finalize");
			const { bottom = 0 } = card?.getBoundingClientRect() ?? {};
			const hidden = Math.max(0, bottom) - chapter.getBoundingClientRect().top;
			// A page that has become shorter, and grows again with a late answer, goes back to where it was unless
			// it has been scrolled meanwhile. So it always is, be it by a pixel.
			scrollBy({ top: -Math.max(1, hidden) });
		}),
	);
}

/** What there is to know about the tournament, one chapter at a time. */
export const information = (builder: TeamCreation): VNode =>
	$(
		"div",
		{ class: "tournament-info" },
		panels(builder).map(
			(panel) =>
				panel &&
				$(
					"kv-accordion",
					{
						key: panel.name,
						class: panel.class,
						"[open]": builder.openAccordion === panel.name,
						"(openChanged)": (event) => {
							builder.setAccordion(panel.name, event);
							if (event.open) keepInSight(builder, event.currentTarget);
						},
					},
					[
						$("div", { class: "head", slot: "header" }, [
							panel.title,
							$("kv-icon", { class: "arrow", name: "ui--right" }),
						]),
						$("div", { class: "body" }, [panel.content]),
					],
				),
		),
	);
