import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Answer } from "../../lib/model";
import { Looks } from "../../look/looks";
import type { Bet } from "../../models/bet";
import { BetSlip as Slip } from "../../models/betting";
import type { Odds } from "../../models/odds";
import { payable } from "../../models/rounding";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import { failureKey } from "../../services/network/failure";
import { mustSignIn } from "../../services/network/login-token";
import { drawStep } from "../../services/overlays/draw-step";
import {
	focusedElement,
	hasFocus,
	leadFocus,
	restPointer,
} from "../../services/overlays/focus";
import { openLayer } from "../../services/overlays/layer";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import screen from "../../services/page/screen";
import { takeWindowEnd } from "../../services/page/window-end";
import { loadMoney } from "../../services/payments/balances";
import { pay, retract } from "../../services/payments/pay";
import { discard, takeEntry } from "../../services/shared-slip";
import { sumText } from "../../services/texts/money";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	loadOffer,
	outdateBooks,
} from "../../services/tournaments/match-books";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import { freePrices, isInDoubt, lockPrices, noteDoubt } from "./confirmed";
import { MOST_TO_WIN, STAKE } from "./limits";
import { isOver } from "./pick";
import template from "./template";

const isTooPoor = (failure: unknown) =>
	failureKey(failure) === "bet.user.cant_afford";

/** Where other bars scroll with the page, this one stays: nothing else says that there is a slip. */
const BAR_HEIGHT = "max(var(--action-bar-height), var(--control-height))";

/** Where people go on once they may change something again. */
const CHANGES = [".notice", ".own-stake", ".place"];

/** The toast about the latest slip. On phones it would hide the next one's button, and seem to be about it. */
let toast: (HTMLElement & { level?: string | undefined }) | undefined;

/** Notices that go by themselves, and after how long. */
const news = { error2: 5000, changes: 2000 };

/**
 * What has been picked, to be placed at fixed odds: the stake, what can be won, and a second step in which
 * the slip is confirmed at the prices that it shows.
 *
 * Looks: `dark` (for a dark place), `fill-device` (as high as the window of a phone), `no-header`.
 *
 * @attr {BetSlip} slip
 * @attr {Season} season names the match of a draw
 * @attr {JSON} user-data who bets, for hosts that ask. Who deposits is known to the site's own dialog
 * @attr {Boolean} readonly shows the slip without a way to change, open or close it
 * @attr {Boolean} start-closed
 * @attr {Boolean} prevent-bg-scroll in narrow and in low windows it is a bar at the window's end, which opens a sheet
 * over the page
 * @fires slipChanged {slip} a pick was removed; without a slip when it is placed
 * @fires attempt:saveSlip {slip, component} a guest wants to place it, or somebody whose session the server no
 * longer knows: the host has him sign in, and calls `showConfirm`
 * @fires betslip:toggle {open}
 * @fires created:bet-slip it is placed
 * @slot header in place of the title
 * @slot section above the picks
 * @slot footer in place of the stake, the figures and the button
 */
@Component("kv")
@Template(template)
@Translation("bet_slips")
@Attribute("slip", Slip)
@Attribute("season", Season)
@Attribute("user-data", JSON)
@Attribute("readonly", Boolean)
@Attribute("start-closed", Boolean)
@Attribute("prevent-bg-scroll", Boolean)
export class BetSlip extends Looks(["dark", "fill-device", "no-header"]) {
	declare t: Translate;
	declare slip: Slip | undefined;
	declare season: Season | undefined;
	declare userData: unknown;
	declare readonly: boolean;
	declare startClosed: boolean;
	declare preventBgScroll: boolean;
	declare fires: {
		slipChanged: { slip?: Slip | null | undefined };
		"attempt:saveSlip": { slip: Slip; component: BetSlip };
		"betslip:toggle": { open: boolean };
		"created:bet-slip": null;
	};

	open = true;
	selectedStep: "select" | "confirm" = "select";
	/** The stake is out of bounds. */
	error = false;
	/** Too much could be won. */
	error3 = false;
	/** The stake can't be afforded: the balance shows. */
	error2 = false;
	balance = 0;
	/** The wallet's latest answer, the host's or the slip's own. */
	user_balance: Partial<Answer<WalletRecords>> | undefined;
	/** What the host has said of it, since the slip came into the page. */
	#isPrevented: boolean | undefined;
	/** A pick has been removed. */
	changes = false;
	#notice: string | undefined;
	/** The prices that people have seen: one that moves asks to be accepted. */
	#accepted = new Map<Odds, number>();
	readonly #timers: Partial<Record<keyof typeof news, number>> = {};
	/** What had the focus when the slip was filled: the last price that was pressed. */
	#opener: HTMLElement | null = null;
	/** Gives the page back that lies behind the sheet. */
	#uncover: (() => void) | undefined;
	/** Gives back the place that the bar takes at the window's end. */
	#freeEnd: (() => void) | undefined;

	override attached() {
		this.open = !this.startClosed;
		this.#isPrevented = undefined;
		this.#begin();
		this.#cover();
		this.whileAttached(screen.observe(() => this.#cover()));
		this.whileAttached(() => this.#letGoOfEnd());
		this.listen(emitter, "slip:enter", () => this.#enter());
		this.#enter();
		// Once it is placed or empty, its host takes it away.
		this.whileAttached(() => {
			const isLost = document.activeElement === document.body;
			if (isLost && !this.slip?.bets.length)
				leadFocus(this.#opener, { preventScroll: true });
		});
	}

	slipChange() {
		this.#begin();
		this.#enter();
	}

	/** Prices may move or be closed, matches may begin, and a pick may be removed elsewhere. */
	override get shownRecords() {
		const { season, slip } = this;
		const bets = slip?.bets ?? [];
		const odds = bets.map((bet) => bet.odds);
		const around = odds.flatMap((one) => [one?.book, one?.realMatch]);
		return [season, slip, ...bets, ...odds, ...around];
	}

	/** A slip is shown that is another one, or was out of sight. */
	#begin() {
		const { slip } = this;
		if (slip && !hasFocus(this)) this.#opener = focusedElement();
		const seen = this.#accepted;
		this.#accepted = new Map();
		for (const { odds } of slip?.bets ?? [])
			if (odds) this.#accepted.set(odds, seen.get(odds) ?? odds.odds);
		this.notice = undefined;
		this.selectedStep = "select";
		if (slip && (slip.$isSubmitting || isInDoubt(slip)))
			this.selectedStep = "confirm";
		else if (slip) freePrices(slip);
		this.error = false;
		this.error3 = false;
		if (slip?.stake) this.#check(slip);
		this.render();
	}

	// --- stake -------------------------------------------------------------------------------

	#check({ possibleWin, stake }: Slip) {
		this.error = !(stake >= STAKE.least && stake <= STAKE.most);
		this.error3 = !this.error && possibleWin > MOST_TO_WIN;
	}

	setStake(stake: unknown) {
		const { slip } = this;
		if (!slip || this.isBusy) return;
		slip.stake = payable(Number(stake) || 0);
		this.#check(slip);
		this.render();
	}

	// --- picks -------------------------------------------------------------------------------

	removePick(bet: Bet) {
		const before = this.slip;
		if (!before || this.isBusy) return;
		const { stake } = before;
		const slip = Slip.create(stake ? { stake } : {});
		bet.remove();
		for (const one of before.bets) one.betSlip = slip;
		discard(before);
		this.slip = slip;
		this.emit("slipChanged", { slip });
		this.#tell("changes");
		drawStep(this, ".remove");
	}

	#tell(name: keyof typeof news) {
		clearTimeout(this.#timers[name]);
		this[name] = true;
		this.#timers[name] = window.setTimeout(() => {
			// Nobody loses the button that he is at.
			if (this.shadowRoot?.activeElement?.closest(".message"))
				return this.#tell(name);
			this[name] = false;
			this.render();
		}, news[name]);
		this.render();
	}

	/** What a pick's price was before it moved. */
	priceBefore({ odds, oddsValue }: Bet): number | undefined {
		const before = odds && this.#accepted.get(odds);
		return before === oddsValue ? undefined : before;
	}

	/** A slip with a pick that takes no bets any more can't be placed. */
	get hasClosed(): boolean {
		return Boolean(this.slip?.bets.some(({ odds }) => odds && isOver(odds)));
	}

	acceptPrices() {
		for (const { odds } of this.slip?.bets ?? [])
			if (odds) this.#accepted.set(odds, odds.odds);
		this.render();
	}

	// --- placing -----------------------------------------------------------------------------

	get isBusy(): boolean {
		return Boolean(this.slip?.$isSubmitting);
	}

	/**
	 * What became of the latest attempt to place a slip. One without an answer may stand, whatever has been
	 * picked since.
	 */
	get notice(): string | undefined {
		if (this.#notice || this.isBusy || !Slip.mayBePaid()) return this.#notice;
		return this.t("unanswered");
	}
	set notice(text: string | undefined) {
		this.#notice = text;
	}

	/** Whether somebody has to sign in first. A host that knows better may say so. */
	get preventSubmit(): boolean {
		return this.#isPrevented ?? mustSignIn();
	}
	set preventSubmit(isPrevented: boolean) {
		this.#isPrevented = isPrevented;
	}

	/** Asks for the consent to the stake and the prices as they are now. */
	showConfirm(slip = this.slip) {
		if (!slip || this.isBusy || this.hasClosed) return;
		retract(this);
		this.#takeNews();
		if (this.preventSubmit) {
			this.emit("attempt:saveSlip", { slip, component: this });
			return;
		}
		if (!slip.stake) {
			this.shadowRoot?.querySelector<HTMLElement>(".stake input")?.focus();
			return;
		}
		this.#check(slip);
		if (!this.error && !this.error3) {
			lockPrices(slip);
			this.acceptPrices();
			this.selectedStep = "confirm";
		}
		drawStep(this, ".question");
	}

	back() {
		if (this.isBusy) return;
		if (this.slip) freePrices(this.slip);
		this.notice = undefined;
		this.selectedStep = "select";
		drawStep(this, ...CHANGES);
	}

	/** Places the slip. */
	async confirm() {
		const { slip, t } = this;
		if (!slip || this.isBusy) return;
		const outcome = await pay(this, () => slip.save(), {
			words: {
				unanswered: t("unanswered"),
				unknown: t("unknown"),
				refused: (failure) => (isTooPoor(failure) ? "" : failureText(failure)),
			},
			settled: ({ is }) => this.#settle(slip, is !== "refused"),
		});
		noteDoubt(slip, outcome.is === "unanswered");
		if (outcome.is === "refused") await this.#takeBack(slip, outcome.failure);
		else if (outcome.is !== "unanswered")
			this.#finish(slip, outcome.is === "done");
		drawStep(this, ...CHANGES);
	}

	/** It isn't placed. Prices or books may be others by now. */
	async #takeBack(slip: Slip, failure: unknown) {
		freePrices(slip);
		if (slip === this.slip) this.selectedStep = "select";
		drawStep(this, ...CHANGES);
		const matches = new Set(
			slip.bets.flatMap(({ odds }) => odds?.realMatch ?? []),
		);
		for (const match of matches) outdateBooks(match);
		emitter.emit("books:again");
		if (failureKey(failure) === "bet_slips.closed") {
			// The page may show the books of one match, or of none.
			await Promise.allSettled([...matches].map(loadOffer));
			this.render();
		}
		if (!isTooPoor(failure)) return;
		this.user_balance = await loadMoney({ $reload: true }).catch(
			() => this.user_balance,
		);
		const { accounts, user } = this.user_balance ?? {};
		const account = user?.mainAccount ?? accounts?.[0];
		this.balance = Number(account?.balance) || 0;
		this.#tell("error2");
		announce(this.shortage);
		this.render(() => this.#toWayOut());
	}

	/** Why a slip can't be afforded. */
	get shortage(): string {
		return this.t("error", { value: sumText(this.t, this.balance, 1) });
	}

	/** The reason comes after the step: whoever is still where that began is led to what helps. */
	#toWayOut() {
		const root = this.shadowRoot;
		if (!root?.activeElement?.matches(".own-stake")) return;
		root.querySelector<HTMLElement>(".deposit")?.focus();
		root.querySelector(".poor")?.scrollIntoView({ block: "nearest" });
	}

	/** Another slip of the page has found out what became of this one, and told people. */
	#settle(slip: Slip, mayBePlaced: boolean) {
		const isShown = slip === this.slip;
		noteDoubt(slip, false);
		if (mayBePlaced) this.#drop(slip);
		else freePrices(slip);
		if (!isShown) return;
		if (mayBePlaced) this.emit("created:bet-slip");
		else this.back();
	}

	/** Wherever the slip is still known, it has no bets from now on that could be placed once more. */
	#drop(slip: Slip) {
		discard(slip);
		if (slip !== this.slip) return;
		this.slip = undefined;
		this.emit("slipChanged", { slip: null });
	}

	/** It is placed, or an earlier attempt was, with other picks or another stake. */
	#finish(slip: Slip, isAsShown: boolean) {
		// On phones the slip closes, and a price may come under a second tap on "Confirm".
		restPointer(this);
		this.#drop(slip);
		emitter.emit("created:bet-slip");
		this.emit("created:bet-slip");
		emitter.emit("show:transactions");
		const [text, level] = isAsShown
			? ["bet_placed_success", "success"]
			: ["either", "warning"];
		toast = notify(this.t(text), { level, timeout: A_WHILE });
		this.selectedStep = "select";
	}

	/** What became of the latest slip makes way for this one. What people may have to act on is still said here. */
	#takeNews() {
		if (toast?.isConnected && toast.level === "warning")
			this.notice = toast.textContent ?? undefined;
		toast?.remove();
		this.render();
	}

	// --- how it lies in the page -------------------------------------------------------------

	toggle() {
		this.open = !this.open;
		this.#cover();
		this.emit("betslip:toggle", { open: this.open });
		this.render();
	}

	get #panel(): HTMLElement | null | undefined {
		return this.shadowRoot?.querySelector<HTMLElement>(".slip");
	}

	#letGoOfEnd() {
		this.#freeEnd?.();
		this.#freeEnd = undefined;
	}

	/** Somebody is on his way here, perhaps since before this element was. */
	#enter() {
		const entry = takeEntry(this.slip);
		if (!entry) return;
		this.#opener = entry.price ?? this.#opener;
		if (!this.open) this.toggle();
		this.render(() => this.#panel?.focus());
	}

	/** On phones, also when held sideways, the slip is a bar, and lies over the page when it is open. */
	#cover() {
		const isBar = this.preventBgScroll && (screen.isMobile || screen.isLow);
		if (isBar) this.#freeEnd ??= takeWindowEnd(BAR_HEIGHT);
		else this.#letGoOfEnd();
		const isSheet = this.open && isBar;
		if (isSheet === Boolean(this.#uncover)) return;
		if (isSheet) this.#takeNews();
		this.#uncover?.();
		this.#uncover = isSheet
			? openLayer(
					this,
					() => {
						this.#uncover = undefined;
						if (this.isConnected) this.toggle();
					},
					{ fallback: () => this.#opener, focus: () => this.#panel },
				)
			: undefined;
	}
}

export default factory(BetSlip);

declare global {
	interface HTMLElementTagNameMap {
		"kv-bet-slip": BetSlip;
	}
}
