import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { Params } from "../../lib/model";
import { clamp } from "../../lib/util";
import { BetSlip, Book } from "../../models/betting";
import type { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import type { MatchCollection } from "../../models/match-collection";
import type { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import emitter from "../../services/emitter";
import { HIDDEN, NO_ROUND } from "../../services/load-team";
import { SmallTask } from "../../services/loading/task";
import { failureKey } from "../../services/network/failure";
import { complete } from "../../services/network/request";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/accordion/accordion";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/tab/tab";
import "../../atoms/table/table";
import "../../atoms/tabs/tabs";
import "../../molecules/tournament-duration/tournament-duration";
import "../../molecules/tournament-labels/tournament-labels";
import "../../molecules/books/books";
import "../bet-slip/bet-slip";
import "../moxley-suggestions/moxley-suggestions";
import type { Tab } from "./tabs";
import template from "./template";

/** What has become of the entry that the address names. */
type Outcome = "entered" | "unknown" | "failed";

const unknown = ["fantasy_team.not_found", HIDDEN, NO_ROUND];

/**
 * What follows an entry: its tournament and its line-up, with prices on the players and matches, suggested
 * slips, and a slip that gathers what is picked.
 *
 * @attr {FantasyTeam} team the entry
 * @attr {Tournament} tournament
 * @attr {Number} round
 * @attr {BetSlip} slip what has been picked
 * @fires slipChange {slip}
 */
@Component("kv")
@Template(template)
@Translation("confirms")
@Attribute("team", FantasyTeam)
@Attribute("tournament", Tournament)
@Attribute("round", Number)
@Attribute("slip", BetSlip)
export class Congrats extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare round: number | undefined;
	declare slip: BetSlip | undefined;
	declare fires: { slipChange: { slip: BetSlip | undefined } };

	/** Missing until it is known. */
	outcome?: Outcome | undefined;
	fantasyPlayerCollection?: FantasyPlayerCollection | undefined;
	matchCollection?: MatchCollection | undefined;
	realTeamMemberships: readonly RealTeamMembership[] = [];
	books: readonly Book[] = [];
	odds: readonly Odds[] = [];
	/** Who has entered a team wants to see it, also without prices. */
	readonly prices = new SmallTask(
		this,
		(about: Params) => Book.load(about),
		"books",
	).take(({ books, odds = [] }) => {
		this.books = books;
		this.odds = odds;
	});

	selectedTab: Tab = "your_team";
	/** The place of the match whose books show. */
	sbPage = 0;
	/** How many page numbers show at once. */
	readonly sbPagesVisible = 5;
	override attached() {
		this.whileAttached(screen.observe(() => this.render()));
		this.listen(emitter, "books:again", () => {
			if (this.outcome === "entered") this.prices.again();
		});
		this.reload();
	}

	override changed(changes: Changes) {
		if (["team", "tournament", "round"].some((name) => changes.has(name)))
			this.reload();
	}

	slipChange() {
		this.emit("slipChange", { slip: this.slip });
	}

	// --- loading -----------------------------------------------------------------------------

	async reload(): Promise<void> {
		// Nobody sees the players of another entry.
		this.outcome = undefined;
		this.realTeamMemberships = [];
		this.prices.clear();
		this.books = [];
		this.odds = [];
		this.sbPage = 0;
		const { team, tournament } = this;
		if (!team || !tournament) return;
		const data = this.#load(team, tournament).catch((error) => {
			console.warn(error);
			const isUnknown = unknown.includes(failureKey(error));
			return { outcome: isUnknown ? "unknown" : "failed" };
		});
		await this.update(data);
	}

	async #load(team: FantasyTeam, tournament: Tournament): Promise<object> {
		const { round } = this;
		const [entry, { user }] = await Promise.all([
			team.load(round ? { round } : {}),
			User.load("@me"),
			tournament.load(),
		]);
		if (!user || team.user !== user) return { outcome: "unknown" };
		const { fantasyPlayerCollection, matchCollection, realTeamMemberships } =
			complete(entry, "fantasyPlayerCollection", "realTeamMemberships");
		// Another entry is wanted by now, and so are its prices.
		if (team !== this.team || round !== this.round) return {};
		await this.prices.run({
			match_collection_id: matchCollection?.id,
			fantasy_player_collection_id: fantasyPlayerCollection.id,
			$reload: true,
		});
		return {
			outcome: "entered",
			fantasyPlayerCollection,
			matchCollection,
			realTeamMemberships: realTeamMemberships.toSorted(
				(one, other) => one.positionIndex - other.positionIndex,
			),
		};
	}

	// --- tabs --------------------------------------------------------------------------------

	setTab(tab: Tab) {
		this.selectedTab = tab;
		this.render();
	}

	/** Narrow screens show one tab at a time. */
	get isMobileOrTabletPortrait(): boolean {
		return screen.isDevice && window.innerWidth <= 768;
	}

	shows(tab: Tab): boolean {
		return !this.isMobileOrTabletPortrait || this.selectedTab === tab;
	}

	// --- entry -------------------------------------------------------------------------------

	/** What the line-up has cost, where prices are those of a round. */
	get totalCost(): number | undefined {
		const { round, team } = this;
		if (!team) return undefined;
		const { gameweeks } = team;
		const shown = gameweeks.find(({ gameweek }) => gameweek === round);
		return (shown ?? gameweeks[0])?.gameweekCost ?? 0;
	}

	/** Whether others can still enter. */
	canParticipate(tournament: Tournament): boolean {
		const { isClosed, placesLeft, suspended } = tournament;
		return !suspended && !isClosed && placesLeft > 0;
	}

	formatPrice(membership: RealTeamMembership): string | undefined {
		const price = membership.price(this.tournament, this.round);
		return membership.season?.formatPrice(price);
	}

	captaincy({ realPlayerId }: RealTeamMembership) {
		const { captaincy } =
			this.fantasyPlayerCollection?.fantasyPlayers.find(
				(player) => player.realPlayerId === realPlayerId,
			) ?? {};
		return captaincy === "non_captain" ? undefined : captaincy;
	}

	// --- sportsbook --------------------------------------------------------------------------

	booksForPlayer(player: RealPlayer): Book[] {
		return this.books.filter(({ odds }) =>
			odds.some(({ realPlayerId }) => realPlayerId === player.id),
		);
	}

	/** The matches that can be bet on, each with its books that are about no player. */
	getBookMatches(): Map<RealMatch, Set<Book>> {
		const matches = new Map<RealMatch, Set<Book>>();
		for (const { book, realMatch, realPlayerId } of this.odds) {
			if (!realMatch) continue;
			const books = matches.get(realMatch) ?? new Set();
			matches.set(realMatch, books);
			if (book && !realPlayerId) books.add(book);
		}
		return matches;
	}

	getBooksForMatch(match: RealMatch): Book[] {
		return [...(this.getBookMatches().get(match) ?? [])];
	}

	matchSeasonDisplay({ gameweek, season, startTime }: RealMatch): string {
		return `${season?.name ?? ""} (GW - ${gameweek} ${startTime?.format("l") ?? ""})`;
	}

	setSportbookPage(page: number) {
		this.sbPage = page;
		this.render();
	}

	prevSportbookPage(last: number) {
		this.setSportbookPage(clamp(this.sbPage - 1, 0, last));
	}

	nextSportbookPage(last: number) {
		this.setSportbookPage(clamp(this.sbPage + 1, 0, last));
	}

	/** The pages whose numbers show. */
	sportBookPages(matches: readonly RealMatch[]): number[] {
		const { sbPage, sbPagesVisible: visible } = this;
		const count = matches.length;
		const first = Math.max(0, Math.min(sbPage, count - visible));
		const end = Math.max(visible, Math.min(sbPage + visible, count));
		return [...matches.keys()].slice(first, end);
	}

	// --- slip --------------------------------------------------------------------------------

	/** Somebody has picked a price, or taken it back. */
	openBetslip() {
		this.emit("slipChange", { slip: this.slip });
		this.render(() => {
			const slip = this.shadowRoot?.querySelector("kv-bet-slip");
			if (slip && !slip.open) slip.toggle();
		});
	}
}

export default factory(Congrats);

declare global {
	interface HTMLElementTagNameMap {
		"kv-congrats": Congrats;
	}
}
