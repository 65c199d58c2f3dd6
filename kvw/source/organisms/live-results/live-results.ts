import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { mixin } from "../../lib/mixin";
import { BetSlip } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import liveResultsListener from "../../services/live/live-results-listener";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { reveal } from "../../services/page/reveal";
import screen from "../../services/page/screen";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/chip/chip";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/loading/loading";
import { moduleFor } from "../../atoms/module-loader/module-loader";
import "../../atoms/popover/popover";
import "../../atoms/tabs/tabs";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/posters/posters";
import "../../molecules/seasons-pane/seasons-pane";
import type { SportCounts } from "../../molecules/sport-selector/sport-selector";
import "../../molecules/sport-selector/sport-selector";
import "../batched-results/batched-results";
import "../fake-match/fake-match";
import "../individual-results/individual-results";
import "../player-stats-table/player-stats-table";
import "../results/results";
import { awaitsRound, chooseRound, chooseSeason } from "./choices";
import template from "./template";

type SocketCounts = { counts?: unknown };

interface Choice {
	season: Season | undefined;
	round: number | undefined;
	match: RealMatch | undefined;
	sport: string | undefined;
}

/** What the screen has to settle anew. */
const choice = ["sport", "season", "round", "match", "fake-match"];

/**
 * Real sport as it is played: a sport and a league, a round, one of its matches, and what happens
 * in it. What the host leaves open, the screen chooses by itself.
 *
 * @attr {String} sport "football" when absent
 * @attr {Season} season
 * @attr {Number} round
 * @attr {RealMatch} match
 * @attr {Boolean} fake-match the live feed of the whole round, as long as there is no match
 * @attr {BetSlip} slip
 * @attr {Boolean} gw-as-date the rounds are days of the year
 * @fires match:loaded {season, round, match, sport} with every choice, and when it has settled
 */
@Component("kv")
@Template(template)
@Translation("live_results")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
@Attribute("fake-match", Boolean)
@Attribute("slip", BetSlip)
@Attribute("gw-as-date", Boolean)
@mixin(liveResultsListener)
export class LiveResults extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;
	declare fakeMatch: boolean;
	declare slip: BetSlip | undefined;
	declare gwAsDate: boolean;
	declare fires: {
		"match:loaded": Choice;
	};

	/** The user's, of all sports. */
	seasons?: Season[];
	sportCounts?: SportCounts;
	readonly leagues = new Task(
		this,
		() => Season.load("@me", { $reload: true }),
		"seasons",
	);
	/** The round that was chosen just now, while its matches are on their way. */
	coming?: number | undefined;
	/** What was shown when it was chosen. */
	leaving?: string;
	/** Only players of this position are in the statistics. */
	position: string | undefined;
	/** Whose players they are. */
	active: "home" | "away" = "home";
	/** How many matches are live in each season, as the server has told it last. */
	#counts?: string;
	/** As people have left the last one. In narrow and in low windows each begins closed. */
	isSlipOpen = true;
	/** The first pick brings what shows it. */
	#isSlipLoaded = false;

	/** Whether the round as a whole is followed, rather than one of its matches. */
	get isLiveFeed(): boolean {
		const { fakeMatch, match, season } = this;
		return Boolean(
			fakeMatch && !match && (season?.isCycling || season?.isSkiing),
		);
	}

	/** The standing of the whole stage, tournament or race day. */
	get overallMatch(): RealMatch | undefined {
		const { round, season } = this;
		return season?.realMatches.find(
			({ bout, gameweek }) => bout === 0 && gameweek === round,
		);
	}

	override created() {
		this.addEventListener("matchChanged", () => this.render());
		this.addEventListener("show:real-player", (event) => {
			playerProfileModal({ player: event.realPlayer, season: event.season });
		});
	}

	override attached() {
		this.position = undefined;
		this.active = "home";
		this.loadMatch();
		this.listen(emitter, "match:again", () => this.loadMatch());
		loadAfresh(this, () => this.load());
		// When matches begin or end, another round may be the current one, too.
		const again = soon(this, () => this.load());
		this.listen(webSocket, "matches:counts", ({ counts }: SocketCounts) => {
			const told = JSON.stringify(counts);
			if (told !== this.#counts) again();
			this.#counts = told;
		})
			// Nobody says again what was said to all while the connection was gone.
			.listen(emitter, "socket:return", again)
			.listen(document, "visibilitychange", () => {
				// A page that nobody saw may have slept.
				if (!document.hidden) this.load();
			});
	}

	override changed(changes: Changes) {
		if (changes.has("match")) this.loadMatch();
		// What is set in here calls no hook, and the season's room needs its own.
		if (choice.some((name) => changes.has(name)))
			queueMicrotask(() => this.settle());
	}

	get hasSlip(): boolean {
		return this.#isSlipLoaded && Boolean(this.slip?.bets.length);
	}

	async slipChange() {
		if (!this.slip?.bets.length || this.hasSlip) return;
		await moduleFor(() => import("../bet-slip/bet-slip"));
		this.#isSlipLoaded = true;
		this.render();
	}

	/** Each sport has positions of its own. */
	sportChange() {
		this.position = undefined;
	}

	async load() {
		const answer = await this.leagues.run();
		if (!answer) return;
		this.seasons = answer.seasons;
		this.sportCounts = answer.sportCounts;
		this.settle();
		// The leagues' counts came with the same answer.
		this.shadowRoot?.querySelector("kv-seasons-pane")?.load();
	}

	/** Whoever shows the match asks for the same record. */
	protected async loadMatch() {
		const { match, sport } = this;
		await match?.load().catch(console.error);
		if (match && match === this.match) this.followMatch(match, sport);
		this.render();
	}

	/**
	 * An address may name a match of another sport, season or round. The match is what people were sent,
	 * so that its own ones count. One that is gone, or has none, gives way to the round's own match.
	 */
	protected followMatch(match: RealMatch, sport?: string) {
		const { round, season } = this;
		const { gameweek = round, season: own, status } = match;
		if (!status || !own?.sport || Number(gameweek) < 1) {
			this.choose({ match: undefined });
			return;
		}
		// A sport without matches, chosen meanwhile, leaves the match where it is.
		if (sport === this.sport) this.choose({ sport: own.sport });
		// A season may open with its match of another round.
		const isOpening = match === own.currentMatch && round === own.currentRound;
		if (own === season && isOpening) return;
		this.choose({ season: own, round: gameweek });
	}

	/** The host hears of it at once: what it draws next would bring back the choice before. */
	choose(choice: Partial<Choice>) {
		Object.assign(this, choice);
		this.announce();
	}

	/** Chooses what the host leaves open, and tells it how the screen stands. */
	settle() {
		const { match, round, season, seasons, sport = "football" } = this;
		if (!seasons) return;
		this.sport = sport;
		if (!season?.sport) {
			// A match that is on its way brings its season.
			if (match && !match.status) return;
			const first = seasons.find((one) => one.sport === sport) ?? seasons[0];
			if (first) chooseSeason(this, first);
		} else if (round === undefined || Number.isNaN(round)) {
			chooseSeason(this, season);
		} else if (!match && !this.isLiveFeed && !awaitsRound(this)) {
			chooseRound(this, round);
		}
		this.announce();
	}

	protected announce() {
		const { match, round, season, sport } = this;
		this.emit("match:loaded", { season, round, match, sport });
	}

	/** On narrow screens they stand below the matches, where nobody would see them open. */
	showResults() {
		if (!screen.isDevice) return;
		this.render(() => {
			const results = this.shadowRoot?.querySelector(".results");
			if (!results) return;
			// As long as they load, the page might end too early to be scrolled that far.
			const { top } = this.getBoundingClientRect();
			const above = results.getBoundingClientRect().top - top;
			this.style.setProperty("--_room", `calc(${above}px + 100dvh)`);
			reveal(results);
		});
	}

	/** The strip of rounds goes ahead of the answer, and has to come back when nothing follows. */
	resetRounds() {
		const strip = this.shadowRoot?.querySelector("kv-gameweeks");
		if (strip) strip.gameweek = this.round;
		this.render();
	}
}

export default factory(LiveResults);

declare global {
	interface HTMLElementTagNameMap {
		"kv-live-results": LiveResults;
	}
	interface AnswerValues {
		/** Live matches by sport. */
		sportCounts: SportCounts;
	}
}
