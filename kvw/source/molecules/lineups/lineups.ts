import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { BetSlip } from "../../models/betting";
import type { Book } from "../../models/book";
import { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import liveResultsListener from "../../services/live/live-results-listener";
import { Task } from "../../services/loading/task";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import { loadOffer } from "../../services/tournaments/match-books";
import { loadMatchPart } from "../../services/tournaments/match-parts";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/select/select";
import { ALL } from "./entries";
import template from "./template";

/**
 * Whom the teams of a match that hasn't started will field, by how certain that is. A player whose
 * market is open has his prices below him.
 *
 * Up to 800 px one team can be chosen. Custom properties: `--lineups-team-selector-device-display` of
 * the select there, `--lineups-team-selector-display` above.
 *
 * @attr {RealMatch} match
 * @attr {Season} season follows the season's matches
 * @attr {BetSlip} slip shared with the host
 * @attr {String} selected-tab "All", or the place of a team among the match's teams, from 0
 * @fires slipChanged {slip}
 */
@Component("kv")
@Template(template)
@Translation("lineups")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("slip", BetSlip)
@Attribute("selected-tab", String)
@mixin(liveResultsListener)
export class Lineups extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare slip: BetSlip | undefined;
	declare selectedTab: string | undefined;
	declare fires: { slipChanged: { slip: BetSlip | undefined } };

	/** Absent until the match's first answer is there. */
	realPlayerMatchStats?: RealPlayerMatchStat[] | undefined;
	realTeamMemberships: RealTeamMembership[] = [];
	books: Book[] = [];
	readonly loading = new Task(
		this,
		async (match: RealMatch) => {
			const [{ books }, answer] = await Promise.all([
				// Line-ups are worth seeing without prices, too.
				loadOffer(match).catch(() => ({ books: [] })),
				match.load(),
			]);
			return { ...answer, books };
		},
		"realPlayerMatchStats",
		"realTeamMemberships",
	);
	/** Whose prices show. */
	lineup: RealPlayerMatchStat | undefined;

	override attached() {
		loadMatchPart(this);
		this.listen(emitter, "books:again", () => this.load());
		this.selectedTab = ALL;
	}

	matchChange() {
		this.realPlayerMatchStats = undefined;
		this.lineup = undefined;
		this.selectedTab = ALL;
		this.loading.clear();
		this.load();
	}

	slipChange() {
		this.emit("slipChanged", { slip: this.slip });
	}

	async load() {
		const answer = this.match && (await this.loading.run(this.match));
		if (!answer) return;
		this.books = answer.books;
		this.realPlayerMatchStats = answer.realPlayerMatchStats;
		this.realTeamMemberships = answer.realTeamMemberships;
	}

	isChosen(team: number): boolean {
		return this.selectedTab === ALL || this.selectedTab === String(team);
	}

	/** Shows a player's prices, or hides them again. */
	toggle(entry: RealPlayerMatchStat) {
		this.lineup = this.lineup === entry ? undefined : entry;
		this.render();
	}

	showProfile({ realPlayer, season }: RealPlayerMatchStat) {
		const { gameweek, gameType } = this.match ?? {};
		const round = gameType === "cycling_vm" ? gameweek : undefined;
		playerProfileModal({ player: realPlayer, season, round });
	}
}

export default factory(Lineups);

declare global {
	interface HTMLElementTagNameMap {
		"kv-lineups": Lineups;
	}
}
