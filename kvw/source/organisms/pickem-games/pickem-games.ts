import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Assertion } from "../../models/assertion";
import type { PickemCollection } from "../../models/pickem-collection";
import { exact } from "../../models/rounding";
import { Tournament } from "../../models/tournament";
import loadMatches from "../../services/load-matches";
import { SmallTask, Task } from "../../services/loading/task";
import { mustSignIn } from "../../services/network/login-token";
import { announce } from "../../services/page/announce";
import pickem, { type PickemSplit } from "../../services/pickem-calculation";
import { type Translate, Translation } from "../../services/texts/translation";
import { Closing } from "../../services/tournaments/closing";
import "../../atoms/accordion/accordion";
import "../../atoms/action-bar/action-bar";
import "../../atoms/button/button";
import "../../atoms/count-down/count-down";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/select/select";
import "../../atoms/tab/tab";
import "../../molecules/dashboard-tournament-info/dashboard-tournament-info";
import "../../molecules/fixtures/fixtures";
import "../../molecules/pickem-players-collection/pickem-players-collection";
import type { PickemPlayersCollection } from "../../molecules/pickem-players-collection/pickem-players-collection";
import "../../molecules/pickem-system/pickem-system";
import "../../molecules/sport-rules-general/sport-rules-general";
import { countSizes, type Picks, type Validity, validate } from "./picks";
import { submit } from "./submit";
import template from "./template";

/** By a size that is chosen first, or by whatever the picks come to. */
export type System = "system" | "free";

/** An address may name a game of another kind, or none at all. */
async function loadRows(tournament?: Tournament) {
	const answer = await tournament?.load({ $reload: true });
	if (!answer || tournament?.type !== "pickem")
		throw { message: "tournament.not_found" };
	return answer;
}

/**
 * Where a pick'em ticket is filled in and entered: one, two or three picks in each row. It covers every
 * combination of one pick per row, and each costs the buy-in.
 *
 * @attr {Tournament} tournament
 * @attr {String} type the number of combinations
 * @attr {String} system "system": that number is chosen, and the picks have to fit; "free": they make it
 * @fires attempt:submit {component} a guest wants to enter: call `submit` once somebody has signed in
 * @fires pickem:participated the ticket is entered
 * @fires change:openAccordion {openAccordion} a side panel opens
 */
@Component("kv")
@Template(template)
@Translation("pickem_games")
@Attribute("tournament", Tournament)
@Attribute("type", String)
@Attribute("system", String)
export class PickemGames extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare type: string | undefined;
	declare system: System | undefined;
	declare fires: {
		"attempt:submit": { component: PickemGames };
		"pickem:participated": null;
		"change:openAccordion": { openAccordion: string };
	};

	readonly selectionSystems: readonly System[] = ["system", "free"];

	playersCollection: Picks = {};
	/** The open side panel. */
	openAccordion = "";
	/** The ticket is being asked about, or on its way. */
	isBusy = false;

	/** The rows, with what others have picked. */
	readonly rows = new Task(this, loadRows, "pickemCollections").take(() => {
		// The number is that of the last game, and may not be had with these rows.
		if (!this.forecast) this.type = "1";
		this.fixtures.run();
		this.#closing.watch();
	});

	/** They bring the clubs' names and when each player is on. */
	readonly fixtures = new SmallTask(
		this,
		async () => {
			const { tournament } = this;
			return loadMatches({ round: tournament?.currentGameweek, tournament });
		},
		"realMatches",
	).take(() => this.#drawRows());

	/** Whose rows are shown. */
	#subject: Tournament | undefined;
	readonly #closing = new Closing(this);

	override attached() {
		this.whileAttached(() => this.#closing.end());
		this.#begin();
	}

	override changed() {
		if (this.tournament !== this.#subject) this.#begin();
	}

	#begin() {
		const { tournament } = this;
		this.#subject = tournament;
		this.rows.clear();
		this.fixtures.clear();
		this.system ??= "system";
		this.type ??= "1";
		this.#pick({});
		this.rows.run(tournament);
	}

	get #rows(): PickemPlayersCollection[] {
		const rows = this.shadowRoot?.querySelectorAll(
			"kv-pickem-players-collection",
		);
		return [...(rows ?? [])];
	}

	#drawRows() {
		for (const row of this.#rows) row.render();
	}

	// --- the ticket --------------------------------------------------------------------------

	/** None while those of another tournament may still be there. */
	get pickemCollections(): readonly PickemCollection[] {
		const { answer } = this.rows;
		const isCurrent = this.tournament === this.#subject;
		return (isCurrent && answer?.pickemCollections) || [];
	}

	get countRows(): number {
		return this.pickemCollections.length;
	}

	/** The numbers of combinations that can be chosen. */
	get pickTypes(): number[] {
		return pickem.optionsList(this.countRows);
	}

	/** How many rows have one, two and three picks. */
	get countSelect(): PickemSplit {
		return countSizes(this.playersCollection);
	}

	/** The combinations of the present picks. */
	get points(): number {
		const { 1: single, 2: half, 3: full } = this.countSelect;
		return pickem.totalPoints(single, half, full);
	}

	/** How many rows of each kind the chosen number of combinations takes; not every number can be had. */
	get forecast(): PickemSplit | undefined {
		const { countRows, type = "1" } = this;
		return pickem.pointsForecast(type, countRows || undefined);
	}

	get allRowsPicked(): (readonly Assertion[])[] {
		return Object.values(this.playersCollection).filter(
			({ length }) => length > 0,
		);
	}

	get isValidPick(): Partial<Validity> {
		const { countRows, forecast, playersCollection } = this;
		return forecast ? validate(playersCollection, countRows, forecast) : {};
	}

	/** Whether it takes no more tickets. */
	get isClosed(): boolean {
		return Boolean(this.tournament?.isClosed);
	}

	get canSubmit(): boolean {
		if (this.isClosed) return false;
		const conditions = Object.values(this.isValidPick);
		return conditions.length > 0 && conditions.every((it) => it === true);
	}

	get ticketCost(): number {
		return exact(Number(this.type ?? 1) * (this.tournament?.buyIn || 0));
	}

	// --- picking -----------------------------------------------------------------------------

	#pick(picks: Picks) {
		this.playersCollection = picks;
		if (this.system === "free") this.type = String(this.points);
		this.render();
	}

	/** Gives all rows their picks at once: a press before the next frame adds to these, not to those before. */
	#pickAll(picks: Picks) {
		this.#pick(picks);
		for (const row of this.#rows)
			row.selected = [...(picks[row.collection?.id ?? 0] ?? [])];
	}

	selectSystem(system: System) {
		if (system !== this.system) this.openAccordion = "";
		this.system = system;
		this.type = String(system === "free" ? this.points : 1);
		this.render();
	}

	setType({ value }: { value: string }) {
		this.type = value;
	}

	manipulatePlayers({
		assertions,
		id,
	}: {
		assertions?: readonly Assertion[];
		id?: number;
	}) {
		if (!assertions || id === undefined) return;
		const picks = assertions.filter((assertion) => assertion.id > 0);
		this.#pick({ ...this.playersCollection, [id]: picks });
	}

	/** Fills all rows at random. */
	pickemAutocomplete() {
		const { forecast, pickemCollections, t } = this;
		if (!forecast) return;
		this.#pickAll(pickem.autocomplete(pickemCollections, forecast));
		announce(t("filled_in", { rows: this.allRowsPicked.length }));
	}

	resetPicks() {
		this.#pickAll({});
		announce(this.t("cleared"));
	}

	async submit(): Promise<void> {
		const { tournament } = this;
		if (!this.canSubmit || this.isBusy || !tournament) return;
		if (mustSignIn()) {
			this.emit("attempt:submit", { component: this });
			return;
		}
		this.isBusy = true;
		this.render();
		try {
			await submit(this, tournament);
		} finally {
			this.isBusy = false;
			this.render();
		}
	}

	// --- side panels -------------------------------------------------------------------------

	/** Whichever opens closes the others. */
	setAccordion(name: string, { open }: { open: boolean }) {
		if (!open) return;
		this.openAccordion = name;
		this.emit("change:openAccordion", { openAccordion: name });
		this.render();
	}
}

export default factory(PickemGames);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pickem-games": PickemGames;
	}
}
