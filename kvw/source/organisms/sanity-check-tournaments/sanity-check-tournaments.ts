import { Component, factory, Template } from "../../lib/component";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { loadAfresh } from "../../services/loading/lists";
import { Question } from "../../services/loading/question";
import { Task } from "../../services/loading/task";
import { complete } from "../../services/network/request";
import { Translation } from "../../services/texts/translation";
import {
	DECIDED,
	SettlementList,
	type Verdict,
} from "../../services/tournaments/settlement";
import template from "./template";

const loadDoubtful = (season?: Season) =>
	Tournament.load("sanity", { season_id: season?.id, $reload: true });

/**
 * The tournaments whose prizes look wrong: an administrator has them shared out again, or lets them stand.
 * Beside the list the chosen one shows.
 *
 * @attr {Tournament} tournament the chosen one
 * @attr {Season} season restricts the list
 * @fires seasonChanged {season}
 */
@Component("kv")
@Template(template)
@Translation("sanity_check_tournaments")
export class SanityCheckTournaments extends SettlementList {
	declare fires: { seasonChanged: { season: Season | undefined } };

	/** All seasons are being loaded. */
	isWaiting = false;

	/** The season that is asked for; all of them without one. */
	#sought: Season | undefined;
	readonly question = new Question(this, () => String(this.#sought?.id));
	readonly list = new Task(
		this,
		() => {
			this.question.ask();
			return loadDoubtful(this.#sought);
		},
		"tournaments",
	).take(({ tournaments }) => {
		this.question.answer();
		this.tournaments = tournaments;
	});

	override attached() {
		this.seasons.run();
		this.tournaments = [];
		this.list.clear();
		// After a lost connection the list is the same, and so is what somebody looks at.
		loadAfresh(this, () =>
			this.list.answer ? this.list.again() : this.#begin(),
		);
	}

	#begin() {
		if (this.season) this.seasonChange();
		else this.showAll();
	}

	/** Lists all seasons, whichever the strip marks, and shows the first tournament. */
	async showAll(): Promise<void> {
		this.isWaiting = true;
		this.#sought = undefined;
		const answer = await this.list.run();
		this.isWaiting = false;
		this.render();
		const [first] = answer?.tournaments ?? [];
		if (first) this.select(first);
	}

	seasonChange() {
		const { season } = this;
		this.emit("seasonChanged", { season });
		this.#sought = season;
		this.list.run();
	}

	/** One that is chosen already may have given way to all of them. */
	chooseSeason(season: Season) {
		if (season === this.season) this.seasonChange();
		else this.season = season;
	}

	/**
	 * The service also takes a verdict that comes second, and then does something else than the button says.
	 * So the list is asked first whether the tournament still waits.
	 */
	protected override async send(tournament: Tournament, verdict: Verdict) {
		tournament.$isSubmitting = true;
		try {
			const { tournaments } = complete(await loadDoubtful(), "tournaments");
			if (tournaments.includes(tournament))
				return await tournament.post(verdict);
			throw { error: DECIDED };
		} finally {
			tournament.$isSubmitting = false;
		}
	}

	/** Shares the prizes out again, and pays them. */
	redistribute(tournament: Tournament) {
		return this.settle(tournament, "confirm", "tournaments_redistributed");
	}

	/** Lets the prizes stand. */
	ignore(tournament: Tournament) {
		return this.settle(tournament, "ignore", "tournament_ignored");
	}
}

export default factory(SanityCheckTournaments);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sanity-check-tournaments": SanityCheckTournaments;
	}
}
