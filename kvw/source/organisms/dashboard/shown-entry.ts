import { ComponentElement } from "../../lib/component";
import { User } from "../../models/user";
import { config } from "../../services/config";
import { hasLineUps } from "./choice";
import { nothing, type Shown } from "./shown";

/** The entry on the screen, and what the user may do with it. */
export abstract class ShownEntry extends ComponentElement {
	/** What is on the screen. The attributes are ahead of it when the host wants something else. */
	shown: Shown = nothing;
	/** Who is looking. */
	user: User | undefined;
	/** How many forecasts he has entered of late. */
	countPredictionTournament = 0;

	get hasLineUp(): boolean {
		const { tournament } = this.shown;
		return !tournament || hasLineUps(tournament);
	}

	get canShowGameweeks(): boolean {
		const { round, tournament } = this.shown;
		return Boolean(round && (tournament?.gameweeks?.length ?? 0) > 1);
	}

	get isOwn(): boolean {
		const { shown, user } = this;
		return user !== undefined && shown.team?.user?.id === user.id;
	}

	get canEditFantasyTeam(): boolean {
		const { gameweek, tournament } = this.shown;
		if (!this.isOwn || !gameweek || !tournament) return false;
		// Rounds lie ahead also of what was called off.
		return (
			tournament.status !== "cancelled" && Boolean(tournament.editableGameweek)
		);
	}

	get canEditTournament(): boolean {
		const { user } = this;
		const { tournament } = this.shown;
		return user !== undefined && tournament?.user === user && !tournament.buyIn;
	}

	/** Whether friends can still come in. */
	get canShare(): boolean {
		const { tournament } = this.shown;
		if (!tournament || tournament.sport === "cycling_vm") return false;
		return tournament.status === "waiting" || tournament.isLateEntryOpen;
	}

	get canChat(): boolean {
		return Boolean(this.shown.tournament?.chatEnabled);
	}

	/** The tournament whose chat room is used. */
	get chatTournament(): number | undefined {
		const { details, id } = this.shown.tournament ?? {};
		return details?.main_tournament || id;
	}

	get wildcardActivated(): boolean {
		const { team, tournament, wildcardActivations } = this.shown;
		const round = tournament?.editableGameweek || tournament?.viewableGameweek;
		return wildcardActivations.some(
			(used) => used.round === round && used.fantasyTeamId === team?.id,
		);
	}

	/** What players count as whose club has told no line-up: in football it has, once there are figures. */
	get statusFallback(): "refuted" | "available" {
		const { realPlayerMatchStats, tournament } = this.shown;
		const isTold = realPlayerMatchStats.length > 0;
		const isFootball = tournament?.sport === "football";
		return isTold && isFootball ? "refuted" : "available";
	}

	get showPredictionsButton(): boolean {
		return Boolean(
			User.current &&
				this.countPredictionTournament > 0 &&
				["kelvane", "tovik"].includes(config.whiteLabel ?? ""),
		);
	}
}
