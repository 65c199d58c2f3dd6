import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import { closeDialog, type Dialog } from "../../services/overlays/modal";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { pay } from "../../services/payments/pay";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	initTracking,
	params,
	state,
	trackTransfers,
} from "../../services/track-transfers";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import "../../molecules/transfer-preview/transfer-preview";
import template from "./template";

/** Some refusals come in words, others as the key of a text. */
function reasonOf(failure: unknown): string | Promise<string> {
	const { error: text } = (failure ?? {}) as { error?: unknown };
	const isText = typeof text === "string" && text.includes(" ");
	return isText ? text : failureText(failure);
}

/**
 * The body of the dialog that offers to make the changes of an entry in the user's other entries of
 * the same round, too. Where there are none, it closes the dialog with an error "empty".
 *
 * The transfer tracker then compares with the line-up of the round before, for everybody.
 *
 * @attr {Gameweek} gameweek the round that has been changed and saved
 * @fires empty-related-teams as long as there are no other entries: once before they have come
 * @fires preview:tournament {tournament} when its name is pressed
 * @fires success:update_siblings
 * @fires error:update_siblings
 */
@Component("kv")
@Template(template)
@Translation("related_teams")
@Attribute("gameweek", Gameweek)
export class RelatedTeams extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare fires: {
		"empty-related-teams": null;
		"preview:tournament": { tournament: Tournament | undefined };
		"success:update_siblings": null;
		"error:update_siblings": null;
	};

	/** The same round of the other entries. */
	declare gameweeks: Gameweek[] | undefined;
	declare fantasyTeams: FantasyTeam[] | undefined;
	/** Those that are to be changed, in the order of choice. */
	selected: readonly Gameweek[] = [];

	override attached() {
		this.selected = [];
		this.#compare();
		this.#load();
	}

	async #load() {
		if (this.gameweek) await this.update(this.gameweek.load());
		// A late answer must not take the tracker away from whoever builds a team by now.
		if (!this.isConnected) return;
		if (this.fantasyTeams?.length) this.#compare();
		if (!this.fantasyTeams?.length || !this.gameweeks?.length)
			closeDialog(this, new Error("empty"));
	}

	/** Finds all that has changed since the round before, also by earlier edits. */
	#compare() {
		const { gameweek, gameweeks } = this;
		if (!gameweek || !gameweeks?.length) {
			this.emit("empty-related-teams");
			return;
		}
		for (const sibling of gameweeks) {
			// Only an entry's first round has no line-up before it. In the others, transfers cost points.
			const { gameweek: round, previousCollectionId } = sibling;
			sibling.initialRound ??= previousCollectionId ? round - 1 : round;
		}
		const { fantasyPlayerCollection: saved, previousCollection } = gameweek;
		if (!previousCollection || !saved) return;
		initTracking(previousCollection.fantasyPlayers);
		trackTransfers(saved.fantasyPlayers);
	}

	/** The points that the changes cost another entry, which may have made some of them before. */
	penaltyOf(sibling: Gameweek): number {
		const { fantasyPlayers: picks = [] } = sibling;
		const open = state().transfers.filter(
			([, { player }]) => !picks.some((pick) => pick.realPlayer === player),
		);
		return sibling.calculateTransferPenalty(open.length);
	}

	/** The changes are on their way: nothing can be chosen or taken back any more. */
	get isSubmitting(): boolean {
		return Boolean(this.gameweek?.$isSubmitting);
	}

	toggle(sibling: Gameweek) {
		if (this.isSubmitting) return;
		const others = this.selected.filter((one) => one !== sibling);
		const isChosen = others.length < this.selected.length;
		this.selected = isChosen ? others : [...others, sibling];
		this.render();
	}

	async apply() {
		const { gameweek, selected } = this;
		if (!gameweek || this.isSubmitting || !selected.length) return;
		const { t } = this;
		const changes = {
			gameweeks: selected.map(({ id }) => id),
			...params(),
		};
		const save = () => gameweek.save("update_siblings", changes);
		const outcome = await pay(this, save, {
			words: {
				// Who has the changes already is left alone.
				unanswered: t("unanswered"),
				unknown: t("left_unanswered"),
				refused: async (failure) => {
					const reason = await reasonOf(failure);
					return this.#hasLeft ? t("not_changed", { reason }) : reason;
				},
			},
			hasLeft: () => this.#hasLeft,
		});
		if ("failure" in outcome) this.emit("error:update_siblings");
		else {
			this.emit("success:update_siblings");
			notify(t("changed"), { level: "success", timeout: A_WHILE });
			if (!this.#hasLeft) closeDialog(this);
		}
		this.render();
	}

	/** The dialog can be closed at any time, which stops nothing. */
	get #hasLeft(): boolean {
		return (this.parentElement as Partial<Dialog> | null)?.isOpen === false;
	}

	decline() {
		if (!this.isSubmitting) closeDialog(this, new Error("closed"));
	}
}

export default factory(RelatedTeams);

declare global {
	interface HTMLElementTagNameMap {
		"kv-related-teams": RelatedTeams;
	}
}
