import { Tournament } from "../../../models/tournament";
import { complete } from "../../../services/network/request";
import { keepPlace } from "../../../services/overlays/focus";
import type { JackpotPrize } from "../draft";
import { Settings } from "../settings/settings";
import {
	boundBuyIn,
	distributions,
	jackpotLimits,
	namedPrizes,
	operatorDistributions,
	type PrizePoolType,
	prizePoolType,
	prizePoolTypes,
} from "./terms";

/** What a seat in a tournament is worth: nothing, where there is no such tournament. */
async function seatCost(id: number): Promise<number> {
	if (!id) return 0;
	try {
		const answer = await Tournament.load(String(id));
		return complete(answer, "tournament").tournament.cost;
	} catch (error) {
		console.warn("The target of a satellite:", error);
		return 0;
	}
}

/** What an entry costs, and what there is to win. */
export abstract class Prizes extends Settings {
	// --- the buy-in ------------------------------------------------------------------------------

	get _minBuyIn(): number {
		return this.minBuyIn || 0;
	}

	get _maxBuyIn(): number {
		return this.maxBuyIn || 99_999.99;
	}

	/** Somebody is done with the field. */
	setBuyIn(text: string | number) {
		if (!this.tournament) return;
		const { _maxBuyIn, _minBuyIn } = this;
		this.tournament.buyIn = boundBuyIn(Number(text), _minBuyIn, _maxBuyIn);
		this.drawAll();
	}

	get rakeType(): Tournament["rakeType"] | undefined {
		return this.tournament?.rakeType;
	}

	/** What the payouts and the fields beside them depend on. */
	renderHash(tournament: Tournament | undefined): string {
		if (!tournament) return "";
		return [
			tournament.buyIn,
			tournament.prizeDistributionType,
			tournament.prizeDistributionRatio,
			tournament.maxFantasyTeams,
			tournament.maxFantasyTeamsPerUser,
			tournament.fantasyTeamsCount,
		].join("|");
	}

	renderPreview() {
		this.shadowRoot?.querySelector("kv-prize-distribution")?.render();
	}

	private drawAll() {
		this.render();
		this.renderPreview();
	}

	// --- how the money is shared out -------------------------------------------------------------

	get distributions(): readonly string[] {
		return this.isAdmin ? operatorDistributions : distributions;
	}

	setDistribution(distribution: string) {
		if (!this.tournament) return;
		this.tournament.prizeDistributionType = distribution;
		if (distribution === "jackpot") this.setJackpots(this.jackpotPrizes);
		this.drawAll();
	}

	setDistributionRatio(ratio: number) {
		if (!this.tournament) return;
		this.tournament.prizeDistributionRatio = ratio;
		this.drawAll();
	}

	async satelliteTournamentChanged(text: string | number) {
		const { tournament } = this;
		const cost = await this.latest("satellite", seatCost(Number(text)));
		if (!tournament || cost === undefined) return;
		tournament.satelliteCost = cost;
		this.drawAll();
	}

	// --- where the money comes from --------------------------------------------------------------

	get prizePoolTypes(): readonly PrizePoolType[] {
		return this.isAdmin ? prizePoolTypes : ["freeroll"];
	}

	get prizePoolType(): PrizePoolType {
		return prizePoolType(this.tournament);
	}

	set prizePoolType(type: PrizePoolType) {
		const { tournament } = this;
		if (!tournament) return;
		tournament.freeroll = type === "freeroll";
		tournament.guaranteed = type === "guaranteed";
		// The field is gone, and its amount would still raise the pool.
		if (type === "buyIn") tournament.guaranteedPrizePoolAmount = 0;
		this.drawAll();
	}

	setPrizePoolType(type: PrizePoolType) {
		this.prizePoolType = type;
		if (type !== "freeroll" || !this.tournament) return;
		this.tournament.maxFantasyTeamsPerUser = 1;
		this.tournament.buyIn = 0;
	}

	// --- other prizes than money -----------------------------------------------------------------

	setPrizeType(type: "money" | "prizes") {
		this.prizeType = type;
		this.render();
	}

	addPrize() {
		const { tournament } = this;
		if (!tournament) return;
		tournament.prizes = [...(tournament.prizes ?? []), ""];
		this.render();
	}

	setPrize(index: number, text: string) {
		const { tournament } = this;
		if (!tournament?.prizes) return;
		tournament.prizes = tournament.prizes.map((prize, place) =>
			place === index ? text : prize,
		);
		this.render();
	}

	removePrize() {
		const { tournament } = this;
		if (!tournament?.prizes) return;
		tournament.prizes = tournament.prizes.slice(0, -1);
		this.render();
	}

	/** Enter in a prize asks for the next one. */
	checkTab({ key }: Pick<KeyboardEvent, "key">) {
		if (key !== "Enter") return;
		this.addPrize();
		this.render(() => {
			const fields = this.shadowRoot?.querySelectorAll(".fixed-prize input");
			(fields?.item(fields.length - 1) as HTMLElement | null)?.focus();
		});
	}

	// --- the jackpot -----------------------------------------------------------------------------

	get addPickemDisabled(): boolean {
		const { count, percentage } = this.jackpotDefaultPrize ?? {};
		return !(Number(count) > 0 && Number(percentage) > 0);
	}

	/** The payouts that people look at are those of the tournament. */
	private setJackpots(prizes: JackpotPrize[]) {
		this.jackpotPrizes = prizes;
		if (this.tournament)
			this.tournament.jackpotLimits = jackpotLimits([...prizes]);
		this.drawAll();
	}

	/** Whether one of the fields for money asks how much has to be right. A pick'em has none of these. */
	get hasJackpotLimit(): boolean {
		const { pickem, prizeType, tournament } = this;
		const isJackpot = tournament?.prizeDistributionType === "jackpot";
		return isJackpot && prizeType === "money" && !pickem;
	}

	/** Changes what the only prize takes. With several of them the field is closed. */
	setJackpotLimit(count: number) {
		this.setJackpots([{ percentage: 100, ...this.jackpotPrizes[0], count }]);
	}

	addJackpotPrize(prize: JackpotPrize) {
		this.setJackpots([...this.jackpotPrizes, { ...prize }]);
	}

	removeJackpotPrize(prize: JackpotPrize) {
		this.setJackpots(this.jackpotPrizes.filter((one) => one !== prize));
		keepPlace(this)();
	}

	calculateJackPotLimits(prizes: JackpotPrize[]) {
		if (this.tournament) this.tournament.jackpotLimits = jackpotLimits(prizes);
		this.render();
	}

	// --- the end ---------------------------------------------------------------------------------

	/** Fits the tournament to what the form shows of its prizes, right before it is sent. */
	finishPrizes() {
		const { prizeType, tournament } = this;
		if (!tournament) return;
		if (prizeType === "money")
			Object.assign(tournament, { prizes: [], prizesShort: undefined });
		else {
			tournament.prizes = namedPrizes(tournament);
			// Its fields stand among those for money.
			if (tournament.prizeDistributionType === "satellite")
				tournament.prizeDistributionType = "normal";
		}
		if (tournament.prizeDistributionType !== "satellite") {
			tournament.satelliteTournament = undefined;
			tournament.satelliteCost = 0;
		}
		if (tournament.prizeDistributionType === "jackpot")
			this.calculateJackPotLimits(this.jackpotPrizes);
		else if (tournament.jackpotLimits) tournament.jackpotLimits = undefined;
	}
}
