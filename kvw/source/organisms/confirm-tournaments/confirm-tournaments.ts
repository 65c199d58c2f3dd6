import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { WhiteLabel } from "../../models/white-label";
import type { SportCounts } from "../../molecules/sport-selector/sport-selector";
import { loadAfresh } from "../../services/loading/lists";
import { Question } from "../../services/loading/question";
import { SmallTask, Task } from "../../services/loading/task";
import { Translation } from "../../services/texts/translation";
import { SettlementList } from "../../services/tournaments/settlement";
import template from "./template";

const PENDING = "pending_confirmation";

/**
 * The tournaments of a sport that are over and wait to be closed, which pays their prizes. Beside the list
 * the chosen one shows for a last look.
 *
 * @attr {String} sport "football" when absent
 * @attr {String} financial the currency's sign; without it there are no amounts
 * @attr {Tournament} tournament the chosen one
 * @attr {Season} season restricts the list
 * @attr {Tournament} confirming the one that is being closed
 * @fires confirm-tournament:loaded {season, sport, tournament} a row was pressed; `season` is the tournament's first one, or 0
 */
@Component("kv")
@Template(template)
@Translation("confirm_tournaments")
@Attribute("sport", String)
@Attribute("financial", String)
@Attribute("confirming", Tournament)
export class ConfirmTournaments extends SettlementList {
	declare sport: string | undefined;
	declare financial: string | undefined;
	declare confirming: Tournament | undefined;
	declare fires: {
		"confirm-tournament:loaded": {
			season: Season | 0;
			sport: string | undefined;
			tournament: Tournament;
		};
	};

	whiteLabels: readonly WhiteLabel[] = [];
	/** How many wait in each sport. */
	sportCounts: SportCounts | undefined;

	readonly question = new Question(this, () =>
		JSON.stringify([this.sport, this.season?.id]),
	);
	readonly list = new Task(
		this,
		() => {
			this.question.ask();
			return Tournament.load({
				sport: this.sport,
				statuses: [PENDING],
				per_page: 50,
				season_id: this.season?.id,
				$reload: true,
			});
		},
		"tournaments",
	).take(({ tournaments }) => {
		this.question.answer();
		this.tournaments = tournaments;
		this.mayHaveMore = false;
	});
	readonly brands = new SmallTask(
		this,
		() => WhiteLabel.load(),
		"whiteLabels",
	).take(({ whiteLabels }) => {
		this.whiteLabels = whiteLabels;
	});
	// Its answer holds the administrator's own tournaments, too.
	readonly counts = new SmallTask(
		this,
		() => Tournament.load("@me", { status: PENDING, $reload: true }),
		"tournamentSports",
	).take(({ tournamentSports }) => {
		this.sportCounts = tournamentSports;
	});

	override attached() {
		this.sport ??= "football";
		this.seasons.run();
		this.brands.run();
		loadAfresh(this, () => {
			this.counts.run();
			this.load();
		});
	}

	/** A season belongs to one sport. */
	sportChange(_now: unknown, before: unknown) {
		if (before) this.season = undefined;
	}

	override changed() {
		if (this.isConnected && this.question.isNew) this.load();
	}

	load() {
		return this.list.run();
	}

	/** Shows all seasons of the sport. */
	showAll() {
		this.season = undefined;
		this.load();
	}

	override select(tournament: Tournament) {
		super.select(tournament);
		const { sport } = this;
		const season = tournament.seasons?.[0] ?? 0;
		this.emit("confirm-tournament:loaded", { season, sport, tournament });
	}

	protected override catchUp() {
		this.counts.run();
		return super.catchUp();
	}

	/** Pays the prizes. One tournament at a time. */
	async close(tournament: Tournament): Promise<void> {
		if (this.confirming) return;
		this.confirming = tournament;
		const isClosed = await this.settle(
			tournament,
			"confirm",
			"tournament_closed",
		);
		this.confirming = undefined;
		if (!isClosed) return;
		// An answer that is still on its way has counted it, too.
		this.counts.run();
		if (this.tournaments.length) return;
		this.mayHaveMore = true;
		this.load();
	}
}

export default factory(ConfirmTournaments);

declare global {
	interface HTMLElementTagNameMap {
		"kv-confirm-tournaments": ConfirmTournaments;
	}
}
