import { Attribute, ComponentElement } from "../../lib/component";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { SmallTask } from "../loading/task";
import { failureKey, isUnsent } from "../network/failure";
import { complete } from "../network/request";
import { wordsOrText } from "../network/server-words";
import { keepPlace } from "../overlays/focus";
import { notify } from "../overlays/notify";
import { pay } from "../payments/pay";
import type { Translate } from "../texts/translation";

/** What an administrator may say of a tournament: "confirm" pays its prizes. */
export type Verdict = "confirm" | "ignore";

/** The refusal of a verdict on a tournament that somebody has decided on before. */
export const DECIDED = "tournament.closed";

const TOAST = 5000;

/** The details beside the list tell who has closed a tournament and who has won what, and not every answer does. */
function renew(tournament: Tournament): Promise<unknown> {
	const round = tournament.currentGameweek;
	const best = { limit: 20, round, $reload: true };
	return Promise.all([
		tournament.load({ $reload: true }),
		tournament.type === "prediction"
			? tournament.load("predictions", best)
			: tournament.load(best),
	]);
}

/** What the lists of tournaments share that wait for an administrator's word. */
@Attribute("tournament", Tournament)
@Attribute("season", Season)
export abstract class SettlementList extends ComponentElement {
	declare t: Translate;
	/** The one that shows beside the list. */
	declare tournament: Tournament | undefined;
	/** The season that restricts the list. */
	declare season: Season | undefined;

	tournaments: readonly Tournament[] = [];
	/** All that it has had room for are decided. Whether others wait is being asked. */
	mayHaveMore = false;
	/** Loads them. */
	abstract readonly list: { again(): unknown };

	/** What the strip of seasons asks for, too: here it is told when that fails. */
	readonly seasons = new SmallTask(this, () => Season.load("@me"), "seasons");

	/** Shows a tournament beside the list. */
	select(tournament: Tournament) {
		this.tournament = tournament;
	}

	/** Somebody else may have been first. */
	protected catchUp(): unknown {
		return this.list.again();
	}

	protected send(tournament: Tournament, verdict: Verdict): Promise<object> {
		return tournament.post(verdict);
	}

	/** Why a verdict was refused. Who comes second wants to know what the first one has made of it. */
	async #refusal(tournament: Tournament, failure: unknown): Promise<string> {
		if (failureKey(failure) !== DECIDED) return wordsOrText(failure);
		// It asks for the tournament, too: what is sent at once is sent once.
		renew(tournament).catch(console.warn);
		const status = await tournament
			.load({ $reload: true })
			.then((answer) => complete(answer, "tournament").tournament.status)
			.catch(() => "unknown");
		const told = (key: string, fallback?: string) =>
			this.t(`@confirm_tournaments.decided.${key}`, tournament, fallback);
		return told(status, told("unknown"));
	}

	/**
	 * Sends the verdict, once, and takes the tournament off the list. `done` is the key of the text that
	 * says so. Gives whether it is done.
	 */
	protected async settle(
		tournament: Tournament,
		verdict: Verdict,
		done: string,
	): Promise<boolean> {
		if (tournament.$isSubmitting) return false;
		const { t } = this;
		const drawInPlace = keepPlace(this);
		const outcome = await pay(this, () => this.send(tournament, verdict), {
			// Whoever was first, there is but one thing to be done.
			isWanted: () => true,
			words: {
				unanswered: t("@confirm_tournaments.unanswered", tournament),
				unknown: t("@confirm_tournaments.unknown", tournament),
				refused: (failure) => this.#refusal(tournament, failure),
			},
		});
		const isDone = outcome.is === "done";
		if (isDone) {
			renew(tournament).catch(console.warn);
			this.tournaments = this.tournaments.filter((one) => one !== tournament);
			// So ends a jackpot that nobody has won.
			const isOff = tournament.status === "cancelled";
			const text = isOff ? "@confirm_tournaments.called_off" : done;
			notify(t(text, tournament), { level: "success", timeout: TOAST });
		}
		if (outcome.is === "refused" && !isUnsent(outcome.failure))
			await this.catchUp();
		drawInPlace();
		return isDone;
	}
}
