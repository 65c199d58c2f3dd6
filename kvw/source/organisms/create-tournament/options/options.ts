import type { Network } from "../../../models/network";
import type { WhiteLabel } from "../../../models/white-label";
import { keepPlace } from "../../../services/overlays/focus";
import type { WildcardRow } from "../draft";
import type { UserCreatedType } from "../form";
import { Prizes } from "../prizes/prizes";
import { lateRoundWithin, wildcardsWithin } from "./rounds";

export type Access = "public" | "private";

/** Who may join, how the tournament is shown, and what a longer one allows between its rounds. */
export abstract class Options extends Prizes {
	accesses: readonly Access[] = ["public", "private"];

	/** The brands that get the tournament, by their ids. */
	labels: Record<string, boolean> = {};
	networks: readonly Network[] = [];
	whiteLabels: readonly WhiteLabel[] = [];

	// --- who may join ------------------------------------------------------------------------------

	setAccessibility(access: Access) {
		if (this.tournament) this.tournament.isPrivate = access === "private";
		this.render();
	}

	/** The brands of a network; without one, those that belong to none. */
	networked(network?: Network): WhiteLabel[] {
		return this.whiteLabels.filter((label) => label.network === network);
	}

	isNetworkToggled(network: Network): boolean {
		return this.networked(network).every(({ id }) => this.labels[id]);
	}

	toggleNetwork({ checked }: { checked: boolean }, network: Network) {
		for (const { id } of this.networked(network)) this.labels[id] = checked;
		this.render();
	}

	toggleWhiteLabel({ checked }: { checked: boolean }, { id }: WhiteLabel) {
		this.labels[id] = checked;
		this.render();
	}

	// --- how it is shown ---------------------------------------------------------------------------

	toggleQualification({ checked }: { checked: boolean }) {
		if (this.tournament)
			this.tournament.predictionType = checked ? "full" : "noqualifications";
		this.render();
	}

	/** The day from which it is pinned, in milliseconds. */
	get pinnedDay(): number | undefined {
		const { pinnedAt } = this.tournament ?? {};
		return pinnedAt ? new Date(pinnedAt).valueOf() : undefined;
	}

	updatePinned({ value }: { value?: number }) {
		if (!value || !this.tournament) return;
		// The service makes a time of it.
		Object.assign(this.tournament, { pinnedAt: value });
		this.render();
	}

	/** People paste a campaign's whole address. */
	setCampaignCode({ target }: Event) {
		const { value } = target as HTMLInputElement;
		if (this.tournament)
			this.tournament.campaignCode = value.slice(value.lastIndexOf("/") + 1);
	}

	// --- head to head ------------------------------------------------------------------------------

	get userCreatedTypes(): readonly UserCreatedType[] {
		return ["headToHead", "draftAndGo"];
	}

	get maxFantasyTeamsDisabled(): boolean {
		return this.userCreatedType === "headToHead";
	}

	setUserCreatedType(type?: UserCreatedType) {
		if (!type) return;
		this.userCreatedType = type;
		if (this.tournament)
			this.tournament.maxFantasyTeams = type === "draftAndGo" ? 36 : 2;
		this.render();
	}

	// --- several rounds ----------------------------------------------------------------------------

	get hasRounds(): boolean {
		return this.selectedGameweeks.length > 1;
	}

	/** Whether line-ups go on from round to round. Nobody changes a forecast then, or joins with one. */
	get hasLineUps(): boolean {
		return this.hasRounds && !this.tournament?.isForecast;
	}

	/** What names a round follows those that are left. */
	fitRounds() {
		const { hasRounds, selectedGameweeks, tournament } = this;
		// Without rounds nothing of it is sent, and others may come.
		if (!tournament || !hasRounds) return;
		const rounds = selectedGameweeks.map(({ gameweek }) => Number(gameweek));
		const { lateJoin, wildcardsAttributes = [] } = tournament;
		tournament.wildcardsAttributes = wildcardsWithin(
			wildcardsAttributes,
			rounds,
		);
		if (lateJoin) tournament.lateJoin = lateRoundWithin(lateJoin, rounds);
	}

	addWildcard() {
		const { selectedGameweeks: rounds, tournament } = this;
		if (!tournament) return;
		const row: WildcardRow = {
			fromGameweek: rounds.at(0)?.gameweek ?? "",
			toGameweek: rounds.at(-1)?.gameweek ?? "",
		};
		tournament.wildcardsAttributes = [
			...(tournament.wildcardsAttributes ?? []),
			row,
		];
		this.render();
	}

	removeWildcard(row: WildcardRow) {
		const { tournament } = this;
		if (!tournament) return;
		tournament.wildcardsAttributes = tournament.wildcardsAttributes?.filter(
			(one) => one !== row,
		);
		keepPlace(this)();
	}
}
