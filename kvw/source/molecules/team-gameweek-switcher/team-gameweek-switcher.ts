import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { dayOfYear } from "../../services/texts/calendar";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * Names the shown round of an entry and steps to the one before or after it; the first follows the
 * last. It loads nothing: the host does, and sets `round` back when it can't show the new one.
 *
 * @attr {Tournament} tournament
 * @attr {Number} round
 * @attr {FantasyTeam} team whose name and owner are shown
 * @attr {Boolean} gw-as-date the rounds are days of the year
 * @fires gameweekChanged the user has stepped to another round (`gameweek`)
 * @fires change:gameweek the same
 */
@Component("kv")
@Template(template)
@Translation("team_gameweek_switcher")
@Attribute("tournament", Tournament)
@Attribute("round", Number)
@Attribute("team", FantasyTeam)
@Attribute("gw-as-date", Boolean)
export class TeamGameweekSwitcher extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare round: number | undefined;
	declare team: FantasyTeam | undefined;
	declare gwAsDate: boolean;
	declare t: Translate;
	declare fires: {
		gameweekChanged: { gameweek: number };
		"change:gameweek": { gameweek: number };
	};

	get gameweeks(): readonly number[] {
		return this.tournament?.gameweeks ?? [];
	}

	get pastGw(): number | undefined {
		const { gameweeks } = this;
		const position = gameweeks.indexOf(Number(this.round));
		return gameweeks.at(Math.max(0, position) - 1);
	}

	get futureGw(): number | undefined {
		const { gameweeks } = this;
		return gameweeks[gameweeks.indexOf(Number(this.round)) + 1] ?? gameweeks[0];
	}

	previous() {
		this.changeGameweek(this.pastGw);
	}

	next() {
		this.changeGameweek(this.futureGw);
	}

	changeGameweek(gameweek: number | undefined) {
		if (gameweek === undefined) return;
		this.round = gameweek;
		this.emit("gameweekChanged", { gameweek });
		this.emit("change:gameweek", { gameweek });
		this.render();
	}

	/** Where a round stands against the one in play. */
	optionStyle(round: number): "past" | "present" | "future" {
		const current = Number(this.tournament?.currentGameweek);
		if (round === current) return "present";
		return round < current ? "past" : "future";
	}

	formatRound(round: number, label = false): string {
		if (this.gwAsDate) return dayOfYear(round);
		return label ? this.t("gameweek", { gameweek: round }) : String(round);
	}

	/** The stage that the round belongs to; none after the last. */
	formatStage(): string {
		const ends = Object.keys(this.tournament?.stages ?? {}).map(Number);
		const before = ends.filter((end) => end < Number(this.round)).length;
		return before < ends.length ? this.t("stage", { stage: before + 1 }) : "";
	}
}

export default factory(TeamGameweekSwitcher);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-gameweek-switcher": TeamGameweekSwitcher;
	}
}
