import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type CollectionCount, RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import { Task } from "../../services/loading/task";
import { notifyFailure } from "../../services/overlays/notify";
import { reveal } from "../../services/page/reveal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../fixtures/fixtures";
import "../gameweeks/gameweeks";
import "../match-status/match-status";
import "../seasons-pane/seasons-pane";
import "../sport-selector/sport-selector";
import template from "./template";

export type CollectionType = Exclude<keyof CollectionCount, "round">;
export type Action = "shift" | "remove" | "cancel";

/**
 * Where administrators sort out a match that was moved: tournaments made before may still play it in the
 * round that it stood in then. A press shifts it there, takes it out, or cancels the tournaments, at once.
 *
 * @attr {String} sport
 * @attr {Season} season
 * @attr {Number} round
 * @attr {RealMatch} match
 */
@Component("kv")
@Template(template)
@Translation("manipulate_fixtures")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
export class ManipulateFixtures extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;

	/** Where the match stands; nothing until that is known. */
	collectionCounts: CollectionCount[] | undefined;
	isActing = false;

	readonly seasons = new Task(this, () => Season.load("@me"), "seasons");
	readonly counts = new Task(
		this,
		(match: RealMatch) => match.load("collections", { $reload: true }),
		"collectionCounts",
	).take(({ collectionCounts }) => {
		this.collectionCounts = collectionCounts;
	});

	override attached() {
		this.seasons.run();
		this.load();
	}

	override changed() {
		this.load();
	}

	/** Asks afresh. Until the answer there is nothing to press: the rows could be another match's. */
	load() {
		this.collectionCounts = undefined;
		this.counts.clear();
		if (this.match) this.counts.run(this.match);
	}

	chooseSeason(season: Season | undefined) {
		if (!season) return;
		this.season = season;
		this.round = season.currentRound;
	}

	chooseMatch(match: RealMatch | undefined) {
		if (match === this.match) this.load();
		else this.match = match;
		// On phones it lies below a long list.
		this.render(() =>
			reveal(this.shadowRoot?.querySelector(".collections"), "nearest"),
		);
	}

	/**
	 * Does something with all collections of a type that hold the match in a round. Right after another match
	 * was chosen, the rows of the last one can still be pressed: they do nothing.
	 */
	async act(
		match: RealMatch,
		action: Action,
		type: CollectionType,
		{ round: from }: CollectionCount,
	): Promise<void> {
		if (match !== this.match || this.isActing) return;
		this.isActing = true;
		this.render();
		const request = match.post(action, { from, to: match.gameweek, type });
		const answer = await request.catch(notifyFailure);
		this.isActing = false;
		this.render();
		if (match !== this.match) return;
		if ("collectionCounts" in answer)
			this.collectionCounts = answer.collectionCounts;
		// It may have been carried out all the same.
		else this.load();
	}
}

export default factory(ManipulateFixtures);

declare global {
	interface HTMLElementTagNameMap {
		"kv-manipulate-fixtures": ManipulateFixtures;
	}
}
