import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	renderSite,
	Template,
} from "../../lib/component";
import { remove } from "../../lib/util";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import type { User } from "../../models/user";
import { invalidate } from "../../services/load-team";
import { lastingPage, loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { isGone, isTooLate } from "../../services/network/request";
import { keepPlace } from "../../services/overlays/focus";
import { prompt } from "../../services/overlays/modal";
import { notify, notifyFailure } from "../../services/overlays/notify";
import { reveal } from "../../services/page/reveal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/pagination/pagination";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import "../../molecules/field/field";
import "../../molecules/tournament-status/tournament-status";
import template from "./template";

/** Until somebody is done typing what he looks for. */
const PAUSE = 1000;
/** How long it says that something is done. */
const TOAST = 5000;

/** What can still be changed of a tournament. */
export type Draft = Partial<
	Pick<
		Tournament,
		| "name"
		| "pinnedAt"
		| "guaranteedPrizePoolAmount"
		| "maxFantasyTeamsPerUser"
		| "prizesShort"
		| "chatEnabled"
		| "dummy"
	>
>;

/**
 * Where a tournament's settings are changed, its entries taken out, and the tournament itself deleted:
 * by administrators, and by whoever made it.
 *
 * Custom property: `--edit-tournament-search-display`, "none" for entries without a search field.
 *
 * @attr {Tournament} tournament
 * @attr {String} financial the currency; without it the guaranteed prize pool can't be changed
 * @attr {FantasyTeam} team the entry whose line-up is shown
 * @fires edit-tournament:destroy the tournament is no longer there
 */
@Component("kv")
@Template(template)
@Translation("create_tournament")
@Attribute("tournament", Tournament)
@Attribute("financial", String)
@Attribute("team", FantasyTeam)
export class EditTournament extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare financial: string | undefined;
	declare team: FantasyTeam | undefined;
	declare fires: { "edit-tournament:destroy": null };

	/** The page of entries, from 0. */
	page = 0;
	readonly perPage = 100;
	/** What is looked for among the entries. */
	q = "";
	isSubmitting = false;
	/** What was typed and isn't saved. The record, which other screens show, stays as it is. */
	draft: Draft = {};

	// What the last answer brought.
	fantasyTeams: FantasyTeam[] = [];
	total = 0;
	/** Who asks. */
	user: User | undefined;
	/** What players have been promised, and so the least that the guarantee can be. */
	guaranteedAmount = 0;

	readonly entries = new Task(
		this,
		(tournament: Tournament) =>
			lastingPage(this, (page) =>
				tournament.load({
					page,
					per_page: this.perPage,
					search: this.q.trim() || undefined,
					$reload: true,
				}),
			),
		"tournament",
		"fantasyTeams",
	).take(({ fantasyTeams, total, tournament, user }) => {
		this.team = undefined;
		this.fantasyTeams = fantasyTeams;
		this.total = Number(total) || 0;
		this.user = user;
		this.guaranteedAmount = tournament.guaranteedPrizePoolAmount || 0;
	});

	#timer?: ReturnType<typeof setTimeout>;

	override attached() {
		this.#begin();
		loadAfresh(this, () => this.load());
		this.whileAttached(() => clearTimeout(this.#timer));
	}

	tournamentChange() {
		this.#begin();
		this.load();
	}

	/** What was typed and found belongs to another tournament, or to another visit. */
	#begin() {
		clearTimeout(this.#timer);
		this.page = 0;
		this.q = "";
		this.draft = {};
		this.team = undefined;
		this.entries.clear();
	}

	async load(): Promise<void> {
		if (this.tournament) await this.entries.run(this.tournament);
	}

	// --- entries -----------------------------------------------------------------------------

	search(text: string) {
		this.q = text;
		clearTimeout(this.#timer);
		this.#timer = setTimeout(() => this.turnTo(0), PAUSE);
	}

	turnTo(page: number) {
		this.page = page;
		this.load();
	}

	/** Pick'em tickets and forecasts have no line-up. */
	get hasLineUps(): boolean {
		const { type } = this.tournament ?? {};
		return type === "fantasy" || type === "dreamteam";
	}

	choose(team: FantasyTeam) {
		if (!this.hasLineUps) return;
		this.team = team;
		this.render(() =>
			reveal(this.shadowRoot?.querySelector("kv-field"), "nearest"),
		);
	}

	// --- settings ----------------------------------------------------------------------------

	/** What only administrators change; without a user the service has not said who asks. */
	get hasAllSettings(): boolean {
		return !this.user || this.user.role === "admin";
	}

	/** What a field shows: what was typed, else what the tournament has. */
	shown<Name extends keyof Draft>(name: Name): Draft[Name] {
		return name in this.draft ? this.draft[name] : this.tournament?.[name];
	}

	enter(typed: Draft) {
		this.draft = { ...this.draft, ...typed };
		this.render();
	}

	/** It begins with the day, as in the form for new tournaments. */
	pin(day: string) {
		const start = new Date(`${day}T00:00`);
		this.enter({ pinnedAt: day ? start.toISOString() : null });
	}

	get isGuaranteeTooLow(): boolean {
		const { guaranteedPrizePoolAmount: typed } = this.draft;
		return typed !== undefined && typed < this.guaranteedAmount;
	}

	// --- actions -----------------------------------------------------------------------------

	async save(): Promise<void> {
		const { draft, tournament } = this;
		if (!tournament || this.isGuaranteeTooLow) return;
		const drawInPlace = keepPlace(this);
		const isSaved = await this.#act(async () => {
			// What others have changed since stays as it is.
			await tournament.save({ tournament: { id: tournament.id, ...draft } });
			notify(this.t("update_success"), { level: "success", timeout: TOAST });
		});
		if (!isSaved) return;
		// The second half of a double click has nothing more to save.
		drawInPlace();
		if (tournament !== this.tournament) return;
		// What was typed meanwhile is still to be saved.
		this.draft = Object.fromEntries(
			Object.entries(this.draft).filter(
				([name, value]) => value !== draft[name as keyof Draft],
			),
		);
		await this.load();
		renderSite();
	}

	async unregister(team: FantasyTeam): Promise<void> {
		const { tournament } = this;
		const drawInPlace = keepPlace(this);
		await this.#act(async () => {
			if (!(await this.#isMeant("unregister_are_you_sure"))) return;
			await team.destroy();
			invalidate();
			notify(this.t("team_destroyed"), { level: "success", timeout: TOAST });
			if (tournament?.fantasyTeamsCount) tournament.fantasyTeamsCount--;
			this.fantasyTeams = remove(this.fantasyTeams, team);
			if (team === this.team) this.team = undefined;
			drawInPlace();
			// There are others on the page before.
			if (this.page && !this.fantasyTeams.length) this.load();
		});
	}

	async destroy(): Promise<void> {
		const { tournament } = this;
		if (!tournament) return;
		await this.#act(async () => {
			if (!(await this.#isMeant("destroy_are_you_sure"))) return;
			await tournament.destroy();
			invalidate();
			notify(this.t("destroyed"), { level: "success", timeout: TOAST });
			// Who has gone elsewhere meanwhile stays there.
			if (this.isConnected && tournament === this.tournament)
				this.emit("edit-tournament:destroy");
		});
	}

	#isMeant(question: string): Promise<boolean> {
		return prompt(this.t(question), { type: "yesno", level: "danger" }).then(
			() => true,
			() => false,
		);
	}

	/** Carries out one action at a time, the question before it included. True when it succeeded. */
	async #act(action: () => Promise<void>): Promise<boolean> {
		if (this.isSubmitting) return false;
		this.isSubmitting = true;
		this.render();
		try {
			await action();
			return true;
		} catch (error) {
			notifyFailure(error);
			// Somebody else has changed or deleted it, or an earlier attempt whose answer was lost.
			if (isGone(error) || isTooLate(error)) this.load();
			return false;
		} finally {
			this.isSubmitting = false;
			this.render();
		}
	}
}

export default factory(EditTournament);

declare global {
	interface HTMLElementTagNameMap {
		"kv-edit-tournament": EditTournament;
	}
}
