import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Params } from "../../lib/model";
import { remove } from "../../lib/util";
import { SavedTeam } from "../../models/saved-team";
import { Tournament } from "../../models/tournament";
import { lastingPage } from "../../services/loading/lists";
import { type LoadState, Task } from "../../services/loading/task";
import { isUnanswered } from "../../services/network/request";
import { notifyFailure } from "../../services/overlays/notify";
import { DOUBLE_CLICK } from "../../services/page/double-click";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/pagination/pagination";
import "../../atoms/tabs/tabs";
import "../../molecules/saved-team-players/saved-team-players";
import template from "./template";

export const tabs = ["favourite", "all_my_teams"] as const;
type Tab = (typeof tabs)[number];

/**
 * The user's saved teams, from which one is picked: the content of a dialog, which its opener closes.
 *
 * @attr {Tournament} tournament for which a team is wanted
 * @attr {String} tab "favourite" or "all_my_teams", with which it opens
 * @attr {String} sort "updated_at"
 * @attr {Boolean} reverse the newest come first
 * @attr {Boolean} editMode teams can be deleted
 * @fires select:saved-team {savedTeam}
 */
@Component("kv")
@Template(template)
@Translation("saved_teams")
@Attribute("tournament", Tournament)
@Attribute("tab", String)
@Attribute("sort", String)
@Attribute("reverse", Boolean)
@Attribute("editMode", Boolean)
export class SavedTeams extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare tab: Tab;
	declare sort: string | undefined;
	declare reverse: boolean;
	declare editMode: boolean;
	declare fires: { "select:saved-team": { savedTeam: SavedTeam } };

	readonly size = 10;
	/** From 0. */
	page = 0;

	// What the latest answer brought.
	total = 0;
	savedTeams: readonly SavedTeam[] = [];
	playerCounts: Readonly<Record<string, number>> = {};
	listedTab?: Tab;

	readonly listing = new Task(
		this,
		(parameters: Params) =>
			lastingPage(this, (page) =>
				SavedTeam.load({
					tournament_id: this.tournament?.id,
					favourite: this.tab === "favourite",
					order: this.sort,
					desc: this.reverse,
					page,
					...parameters,
				}),
			),
		"savedTeams",
	);
	/** Those whose star or deletion has no answer yet. */
	readonly busy = new Set<SavedTeam>();
	/** The one that was picked, as long as its players are on their way: the opener knows. */
	picked?: SavedTeam | undefined;
	/** A team has gone, and the next one has just moved up under the pointer. */
	hasMovedUp = false;
	#timer?: ReturnType<typeof setTimeout>;

	get state(): LoadState {
		return this.listing.state;
	}

	get perPage(): number {
		return this.size;
	}

	/** Only the list of all teams has something to delete. */
	get isDeleting(): boolean {
		return this.editMode && this.tab === "all_my_teams";
	}

	override attached() {
		if (!this.sort) {
			this.sort = "updated_at";
			this.reverse = true;
		}
		this.tab = "all_my_teams";
		this.editMode = false;
		this.reload();
	}

	/** With `$reload` never from what was loaded before. */
	async reload(parameters: Params = {}): Promise<void> {
		const { tab } = this;
		const answer = await this.listing.run(parameters);
		if (answer) {
			const { playerCounts = {}, savedTeams, total = 0 } = answer;
			Object.assign(this, { playerCounts, savedTeams, total, listedTab: tab });
		} else if (this.state === "failed" && this.listedTab !== tab) {
			// The teams of the other tab are none of these.
			this.savedTeams = [];
			this.total = 0;
		}
	}

	sortBy(column: string) {
		this.reverse = column === this.sort && !this.reverse;
		this.sort = column;
		this.reload();
	}

	selectTab(tab: Tab) {
		this.tab = tab;
		this.page = 0;
		this.reload();
	}

	selectPage(page: number) {
		this.page = page;
		this.reload();
	}

	select(savedTeam: SavedTeam) {
		this.emit("select:saved-team", { savedTeam });
	}

	changeEditMode() {
		this.editMode = !this.editMode;
	}

	toggleAccordion(team: SavedTeam) {
		team.open = !team.open;
		this.render();
	}

	/** Flips the star. */
	toggle(team: SavedTeam): Promise<void> {
		return this.#change(team, async () => {
			await team.toggleFavourite();
			if (this.tab === "favourite") this.#drop(team);
		});
	}

	/** (Every element has a `remove` of its own.) */
	removeTeam(team: SavedTeam): Promise<void> {
		return this.#change(team, async () => {
			await team.destroy();
			this.#drop(team);
		});
	}

	/** Carries out one change of a team at a time. */
	async #change(team: SavedTeam, change: () => Promise<void>): Promise<void> {
		if (this.busy.has(team)) return;
		this.busy.add(team);
		this.render();
		try {
			await change();
		} catch (error) {
			console.error(`${this.localName}:`, error);
			notifyFailure(error);
			if (!isUnanswered(error)) this.refresh();
		}
		this.busy.delete(team);
		this.render();
	}

	/** It is no longer listed, whatever becomes of the next load. */
	#drop(team: SavedTeam) {
		this.savedTeams = remove(this.savedTeams, team);
		this.#moveUp();
		this.refresh();
	}

	/** Lists what there is by now: teams may have been deleted in another tab. */
	async refresh(): Promise<void> {
		const before = this.savedTeams;
		await this.reload({ $reload: true });
		if (before.some((team) => !this.savedTeams.includes(team))) this.#moveUp();
	}

	/** The second half of a double click must not hit the next team. */
	#moveUp() {
		this.hasMovedUp = true;
		this.render();
		clearTimeout(this.#timer);
		this.#timer = setTimeout(() => {
			this.hasMovedUp = false;
			this.render();
		}, DOUBLE_CLICK);
	}
}

export default factory(SavedTeams);

declare global {
	interface HTMLElementTagNameMap {
		"kv-saved-teams": SavedTeams;
	}
}
