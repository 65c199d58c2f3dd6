import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Season } from "../../models/season";
import type { WhiteLabelSeason } from "../../models/white-label-season";
import webSocket from "../../services/live/web-socket";
import Shortcut from "../../services/overlays/shortcut";
import { type Translate, Translation } from "../../services/texts/translation";
import { allLeagues } from "../../services/tournaments/all-leagues";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

/**
 * A strip of leagues to choose from. The keys "n" and "p" choose the next and the previous one.
 *
 * @attr {Season} season the chosen one
 * @attr {String} sport only this sport's seasons
 * @attr {Boolean} simple the host gives the seasons
 * @attr {Boolean} accessible only the brand's own seasons
 * @attr {Boolean} prepend-empty an entry for all leagues comes first
 * @attr {String} context what the seasons are for
 * @attr {Boolean} disable-shortcuts leaves the keys to other lists
 * @fires change:season {season}
 * @fires seasonChanged {season}
 */
@Component("kv")
@Template(template)
@Translation("seasons")
@Shortcut("n", "Go to next season", "next")
@Shortcut("p", "Go to previous season", "previous")
@Attribute("season", Season)
@Attribute("sport", String)
@Attribute("simple", Boolean)
@Attribute("accessible", Boolean)
@Attribute("prepend-empty", Boolean)
@Attribute("context", String)
@Attribute("disable-shortcuts", Boolean)
export class Seasons extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare sport: string | undefined;
	declare simple: boolean;
	declare accessible: boolean;
	declare prependEmpty: boolean;
	declare context: string | undefined;
	declare disableShortcuts: boolean;
	declare fires: {
		"change:season": { season: Season };
		seasonChanged: { season: Season };
	};

	seasonCounts: Record<string, number> = {};
	whiteLabelSeasons: WhiteLabelSeason[] = [];
	counts?: unknown;
	#seasons: Season[] = [];

	get seasons(): Season[] {
		return this.#seasons;
	}

	set seasons(seasons: Season[] | undefined) {
		this.#seasons = seasons ?? [];
		this.render();
	}

	/** What the strip shows. */
	get getSeasons(): Season[] {
		const all = this.accessible
			? this.whiteLabelSeasons.map(({ season }) => season as Season)
			: this.seasons;
		const shown = all.filter(
			(season) => season && (!this.sport || season.sport === this.sport),
		);
		return this.prependEmpty ? [allLeagues, ...shown] : shown;
	}

	override created() {
		this.addEventListener("render", () => this.scrollToSeason());
	}

	override attached() {
		this.load();
		this.listen(
			webSocket,
			"matches:counts",
			({ counts }: { counts?: unknown }) => {
				this.counts = counts;
				this.render();
			},
		);
	}

	override changed() {
		this.load();
	}

	load() {
		if (this.simple) return;
		const { context } = this;
		this.update(Season.load("@me", context ? { context } : {}));
	}

	changeSeason(season: Season) {
		this.season = season;
		this.emit("change:season", { season });
		this.emit("seasonChanged", { season });
		this.scrollToSeason();
	}

	next() {
		this.#step(1);
	}

	previous() {
		this.#step(-1);
	}

	#step(by: number) {
		const { length } = this.seasons;
		if (this.disableShortcuts || length === 0) return;
		const index = this.seasons.indexOf(this.season as Season);
		const next = index < 0 && by < 0 ? -1 : (index + by) % length;
		this.changeSeason(this.seasons.at(next) as Season);
	}

	scrollToSeason() {
		const strip = this.shadowRoot?.querySelector("i-scroll");
		const row = strip?.querySelector(`[data-season="${this.season?.id}"]`);
		if (!row) return;
		strip?.scrollToNode(row);
		strip?.iscroll?.refresh();
	}

	liveMatches({ id }: Season): number {
		return this.seasonCounts[id] ?? 0;
	}
}

export default factory(Seasons);

declare global {
	interface HTMLElementTagNameMap {
		"kv-seasons": Seasons;
	}
}
