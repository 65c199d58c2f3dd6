/*
 * Loads the two lists with one request each time the element is attached, and keeps them in fields
 * that the template draws from. A retry posts to the item itself: success drops it from its list
 * without another load, failure leaves it there and says why. The item in hand is held in a field
 * from before the request until after it, which both blocks a second retry and marks the row.
 */
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { BetSlip } from "../../models/bet-slip";
import { TournamentConnection } from "../../models/tournament-connection";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { failureKey } from "../../services/network/failure";
import { isGone } from "../../services/network/request";
import { keepPlace } from "../../services/overlays/focus";
import { A_WHILE, notify } from "../../services/overlays/notify";
import {
	type Translate,
	Translation,
	translate,
} from "../../services/texts/translation";
import template from "./template";

type Failed = TournamentConnection | BetSlip;

const TOAST = 5000;

/**
 * What operators' own systems should have heard, and have not: tournaments and bet slips that are over. An
 * administrator has each told again.
 */
@Component("kv")
@Template(template)
@Translation("failed_callbacks")
export class FailedCallbacks extends ComponentElement {
	declare t: Translate;

	tournamentConnections: readonly TournamentConnection[] | undefined;
	betSlips: readonly BetSlip[] | undefined;
	/** What is being told again. */
	submitting: Failed | undefined;

	/**
	 * One answer fills both lists, though it is asked for through one model.
	 */
	readonly list = new Task(
		this,
		() => TournamentConnection.load({ $reload: true }),
		"tournamentConnections",
		"betSlips",
	).take(({ betSlips, tournamentConnections }) => {
		this.tournamentConnections = tournamentConnections;
		this.betSlips = betSlips;
	});

	override attached() {
		loadAfresh(this, () => this.list.run());
	}

	/** Has the operator told again, one thing at a time. */
	async submit(item: Failed): Promise<void> {
		// Other rows can still be clicked while one is told again, so the limit is kept here. The
		// field is set before the first await, which leaves no gap for a second click.
		if (this.submitting) return;
		const drawInPlace = keepPlace(this);
		this.submitting = item;
		this.render();
		try {
			await item.post("retry");
			// Compares the records themselves, as a connection and a bet slip may share an id.
			// Filtering both lists saves asking which one the item came from.
			const others = (one: Failed) => one !== item;
			this.tournamentConnections = this.tournamentConnections?.filter(others);
			this.betSlips = this.betSlips?.filter(others);
			notify(this.t("success"), { level: "success", timeout: TOAST });
		} catch (error) {
			const key = failureKey(error);
			// The shared wording for the key is loaded first and handed along with this element's
			// own text.
			const text = this.t(key, {}, await translate(key));
			notify(text, { level: "danger", timeout: A_WHILE, about: error });
			// A colleague was first.
			if (isGone(error)) this.list.again();
		} finally {
			// Cleared before the last draw and on either outcome; otherwise the row would stay
			// marked and no further retry would start.
			this.submitting = undefined;
			drawInPlace();
		}
	}
}

export default factory(FailedCallbacks);

declare global {
	interface HTMLElementTagNameMap {
		"kv-failed-callbacks": FailedCallbacks;
	}
}
