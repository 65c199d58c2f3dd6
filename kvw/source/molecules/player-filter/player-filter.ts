import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { RealTeam } from "../../models/real-team";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { modal } from "../../services/overlays/modal";
import { loadPickable } from "../../services/teams/pickable-players";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/select/select";
import "../../atoms/toggle/toggle";
import pickYourTeamInfo from "../pick-your-team-info/pick-your-team-info";
import template from "./template";

const PAUSE = 100;

type Price = "any_price" | number;
type Team = "any_team" | number;

const horsePrices = [1, 2.5, 5, 7.5, 10, 12.5, 15, 20];
const usualPrices = [3, 4, 5, 6, 7, 8, 9, 10, 11];

/** What nobody has chosen yet. */
const anybody = {
	search: "",
	onlyAffordable: false,
	status: "any_availability",
	price: "any_price" as Price,
	team: "any_team" as Team,
	dreamTeam: false,
};

/** What is asked for; false stands for any. */
interface Filter {
	name: string;
	team: number | false;
	price: number | false;
	status: string | false;
	onlyAffordable: boolean;
	dreamTeam: boolean;
}

/**
 * The bar above the pick list: a name, and what the players there have in common.
 *
 * When it appears it announces its empty filter, and again for another tournament: more often than
 * once, so the same filter may come twice.
 *
 * @attr {Tournament} tournament
 * @fires change:filter {filter} a `PlayerFilter`
 */
@Component("kv")
@Template(template)
@Translation("player_filter")
@Attribute("tournament", Tournament)
export class PlayerFilter extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare fires: { "change:filter": { filter: Filter } };

	search = anybody.search;
	onlyAffordable = anybody.onlyAffordable;
	status = anybody.status;
	price = anybody.price;
	team = anybody.team;
	dreamTeam = anybody.dreamTeam;

	readonly statuses: readonly string[] = [
		"any_availability",
		"available",
		"doubt",
		"injured",
	];
	/** None before the players are there. */
	prices?: readonly Price[];
	realTeams?: readonly RealTeam[] | undefined;

	#typing?: ReturnType<typeof setTimeout>;

	override attached() {
		this.whileAttached(() => clearTimeout(this.#typing));
		this.reset();
		this.tournamentChange();
	}

	/** Searches once the user rests for a moment. */
	type(name: string) {
		clearTimeout(this.#typing);
		this.#typing = setTimeout(() => {
			this.search = name;
			// The field shows it already: the bar needn't be drawn at every letter.
			this.#announce();
		}, PAUSE);
	}

	toggleAffordable(isOnly: boolean) {
		this.onlyAffordable = isOnly;
		this.emitChange();
	}

	setStatus(status: string) {
		this.status = status;
		this.emitChange();
	}

	setMaxPrice(price: string | number) {
		this.price = Number(price) || "any_price";
		this.emitChange();
	}

	setTeam(team: string | number) {
		this.team = Number(team) || "any_team";
		this.emitChange();
	}

	reset() {
		Object.assign(this, anybody);
		this.endSearch();
	}

	/** Takes the name away, and leaves what else was chosen. */
	endSearch() {
		clearTimeout(this.#typing);
		this.shadowRoot?.querySelector("kv-form-control")?.valueChange("");
		this.search = anybody.search;
		this.emitChange();
	}

	statusLabel(status: string): string {
		return this.t(status);
	}

	teamLabel(team: Team): string | undefined {
		if (team === "any_team") return this.t(team);
		return this.realTeams?.find(({ id }) => id === team)?.name;
	}

	priceLabel(price: Price): string {
		if (price === "any_price") return this.t(price);
		const [season] = this.tournament?.seasons ?? [];
		const text = season?.formatPrice(price, season.isHorses);
		return this.t("price_label", { price: text });
	}

	emitChange() {
		this.#announce();
		this.render();
	}

	#announce() {
		const { dreamTeam, onlyAffordable, price, search, status, team } = this;
		const filter = {
			name: search,
			team: team !== "any_team" && team,
			price: price !== "any_price" && price,
			status: status !== "any_availability" && status,
			onlyAffordable,
			dreamTeam,
		};
		emitter.emit("scrollToTop", "filterChanged");
		this.emit("change:filter", { filter });
	}

	tournamentChange() {
		this.realTeams = undefined;
		this.reset();
		this.loadTeams();
	}

	/** Loads the clubs to choose from, unless they are there. The pick list beside it tells of a failure. */
	async loadTeams(): Promise<void> {
		const { realTeams, tournament } = this;
		if (!tournament || realTeams) return;
		try {
			// Without `update`: no screen has to wait until the clubs can be chosen.
			const answer = await this.latest("players", loadPickable(tournament));
			if (!answer) return;
			this.realTeams = answer.realTeams;
		} catch (error) {
			console.warn(error);
		}
		const isHorses = tournament.sport === "horses";
		this.prices = ["any_price", ...(isHorses ? horsePrices : usualPrices)];
		this.render();
	}

	pickYourTeamInfo() {
		modal(pickYourTeamInfo(), {
			class: "small",
			header: this.t("pick_your_team_info.header"),
		});
	}

	/** The clubs by name. */
	get teams(): RealTeam[] {
		return (this.realTeams ?? []).toSorted(({ name: a }, { name: b }) =>
			a < b ? -1 : Number(a > b),
		);
	}
}

export default factory(PlayerFilter);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-filter": PlayerFilter;
	}
}
