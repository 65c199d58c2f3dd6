/*
 * Draws the whole bet slip from the state of its view: a header that folds it, the picks, and a
 * footer for the step that is selected. In the first step the stake is set and problems are shown;
 * `showConfirm` leads to the second, which sums up and calls `confirm`, and `back` returns. These
 * functions hold no state: clicks and typed values go to methods of the view, and what they change
 * is read from it at the next drawing. Texts come from the view's `t`, and both steps share the
 * helpers for money and odds.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { BetSlip as Slip } from "../../models/bet-slip";
import { round } from "../../models/rounding";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { notice } from "../../services/payments/pay";
import { sumText } from "../../services/texts/money";
import type { BetSlip } from "./bet-slip";
import { pick } from "./pick";
import css from "./style.css?inline";

/**
 * Ready-made stakes. A chip replaces the stake, while the step buttons add to it or take from it.
 */
const CHIPS = [10, 50, 100, 500];

/** Stakes are typed in the site's currency, and all that follows from them is, too. */
const amount = ({ t }: BetSlip, value: number) => sumText(t, value || 0, 1);

/** What can be won is reckoned with it. */
const total = ({ totalOdds }: Slip) => round(totalOdds, 2).toFixed(2);

/** Without its decimals, when they are none. */
const short = (view: BetSlip, value: number) =>
	amount(view, value).replace(/[.,]00(?!\d)/, "");

/**
 * The click is caught on the header, so it also works for content put into its slot. The button
 * has no handler of its own: its click bubbles up, and a second handler would fold the slip
 * straight back. The total odds show only while the slip is folded, as the footer has them
 * otherwise.
 */
const header = (view: BetSlip, slip: Slip | undefined): VNode =>
	$("header", { "(click)": () => view.toggle() }, [
		$("slot", { name: "header" }, [
			$(
				"button",
				{
					class: "plain head",
					type: "button",
					"aria-expanded": String(view.open),
				},
				[
					$("span", { class: "title" }, [view.t("title")]),
					$("kv-bubble", { primary: true }, [slip?.bets.length ?? 0]),
					!view.open && $("span", { class: "total" }, [slip && total(slip)]),
					$("kv-icon", {
						class: { arrow: true, open: view.open },
						name: "ui--wide_down_arrow",
					}),
				],
			),
		]),
	]);

/**
 * The attributes passed replace the default as a whole, so an empty object leaves the message
 * without a role.
 */
const message = (
	icon: string,
	text: Child,
	looks = "",
	attributes: object = { role: "status" },
): VNode =>
	$("p", { class: ["message", looks], ...attributes }, [
		$("kv-icon", { name: icon }),
		$("span", {}, [text]),
	]);

/**
 * A read-only slip gets its stake as plain text, with nothing to type or click.
 */
function stakeField(view: BetSlip, slip: Slip): Child {
	const { t } = view;
	if (view.readonly)
		return $("div", { class: "line" }, [
			$("span", { class: "soft" }, [t("bet_amount")]),
			$("b", {}, [amount(view, slip.stake)]),
		]);
	// An empty stake counts as 0, and the result never drops below it: "+" on an empty field gives
	// 1, "−" at 0.5 gives 0. The label follows the sign of `by`, since a bare "−" says little when
	// read aloud.
	const step = (sign: "−" | "+", by: number) =>
		$(
			"button",
			{
				class: "plain square step",
				type: "button",
				"aria-label": t(by > 0 ? "more" : "less"),
				"(click)": () => view.setStake(Math.max(0, (slip.stake || 0) + by)),
			},
			[sign],
		);
	// A stake of 0 is passed on as undefined, so the field stays empty instead of showing a zero.
	// The minimum here belongs to the control; the step buttons can still go down to 0, and the
	// view's `error` marks the field.
	return [
		$("span", { class: "section-title own-stake", tabindex: -1 }, [
			t("bet_amount"),
		]),
		$("div", { class: "stake" }, [
			step("−", -1),
			$("kv-form-control", {
				type: "number",
				icon: config.currency,
				min: 1,
				error: view.error,
				"aria-label": t("bet_amount"),
				"[value]": slip.stake || undefined,
				"(valueChanged)": ({ value }) => view.setStake(value),
			}),
			step("+", 1),
		]),
		$(
			"div",
			{ class: "chips" },
			CHIPS.map((chip) =>
				$(
					"button",
					{
						key: chip,
						class: "plain chip",
						type: "button",
						"(click)": () => view.setStake(chip),
					},
					[short(view, chip)],
				),
			),
		),
	];
}

/**
 * Both steps use these two lines, so what is confirmed reads just as it did when the stake was
 * set.
 */
const figures = (view: BetSlip, slip: Slip): Child => [
	$("div", { class: "line" }, [
		$("span", { class: "soft" }, [view.t("overall_odds")]),
		$("b", { class: "overall" }, [total(slip)]),
	]),
	$("div", { class: "line" }, [
		$("span", { class: "soft" }, [view.t("possible_win")]),
		$("span", { class: "amount win" }, [amount(view, slip.possibleWin)]),
	]),
];

/** A price has moved since it was picked. */
const moved = (view: BetSlip, slip: Slip): Child =>
	slip.bets.some((bet) => view.priceBefore(bet) !== undefined) &&
	$("p", { class: "moved", role: "status" }, [
		view.t("price_moved"),
		" ",
		$(
			"button",
			{
				class: "plain",
				type: "button",
				"(click)": () => view.acceptPrices(),
			},
			[view.t("accept")],
		),
	]);

/**
 * The messages don't exclude one another, with one exception: that a pick has closed is held back
 * while the view has a notice. The deposit button appears with a shortage, unless deposits are
 * disabled in the configuration, and merely emits an event on the bus.
 */
const messages = (view: BetSlip): Child => {
	const { t } = view;
	return [
		view.error &&
			message("betslip--error", [t("error_min"), " ", t("error_max")], "wrong"),
		view.error3 &&
			message("betslip--error", t("error_allowed_profit"), "wrong"),
		view.error2 &&
			message(
				"betslip--error",
				[
					$("span", { "data-private": "" }, [view.shortage]),
					" ",
					!view.kvwConfig.isDepositCashoutDisabled?.() &&
						$(
							"button",
							{
								class: "plain deposit",
								type: "button",
								"(click)": () => emitter.emit("financial:deposit"),
							},
							[t("new_deposit")],
						),
				],
				"wrong poor",
				// The slip announces it: a region that comes with its text is hardly heard.
				{},
			),
		view.hasClosed &&
			!view.notice &&
			message("betslip--error", t("closed"), "wrong"),
		view.changes && message("betslip--success", t("change")),
	];
};

/** The button names what it costs. */
const label = (view: BetSlip, key: string, { stake }: Slip) =>
	stake > 0 ? `${view.t(key)} · ${short(view, stake)}` : view.t(key);

/**
 * A wrong stake, too high a win or a closed pick disables the button. A shortage (`error2`)
 * doesn't: it shows its message and leaves the button usable. The slot lets a host replace the
 * whole footer of this step.
 */
const select = (view: BetSlip, slip: Slip): VNode =>
	$("div", { key: "select", class: "footer" }, [
		$("slot", { name: "footer" }, [
			moved(view, slip),
			stakeField(view, slip),
			figures(view, slip),
			messages(view),
			notice(view),
			$(
				"kv-button",
				{
					class: "place",
					accent: true,
					disabled: view.error || view.error3 || view.hasClosed,
					"(click)": () => view.showConfirm(),
				},
				[label(view, "place_bet", slip)],
			),
		]),
	]);

/**
 * The stake can't be edited here; changing it means going back. While the view is busy both
 * buttons are disabled, so a bet on its way can be neither sent twice nor left for the first step.
 */
const confirm = (view: BetSlip, slip: Slip): VNode =>
	$("div", { key: "confirm", class: "footer" }, [
		$("h3", { class: "question", tabindex: -1 }, [
			$("kv-icon", { name: "betslip--qestion" }),
			view.t("confrim_bet"),
		]),
		$("div", { class: "line" }, [
			$("span", { class: "soft" }, [view.t("bet_amount")]),
			$("b", {}, [amount(view, slip.stake)]),
		]),
		figures(view, slip),
		notice(view),
		$(
			"kv-button",
			{
				class: "confirm",
				accent: true,
				loading: view.isBusy,
				disabled: view.isBusy,
				"(click)": () => view.confirm(),
			},
			[label(view, "confirm_btn", slip)],
		),
		$(
			"kv-button",
			{
				class: "back",
				transparent: true,
				disabled: view.isBusy,
				"(click)": () => view.back(),
			},
			[view.t("back")],
		),
	]);

export default (view: BetSlip) => {
	// A read-only slip counts as open whatever `open` says, and has no header to fold it with.
	// While folded, neither the picks nor the footer are drawn. Any step other than "confirm"
	// gives the first footer, and without a slip there is an empty list and no footer.
	const { readonly, selectedStep, slip, t } = view;
	return [
		$("style", {}, [css]),
		$(
			"section",
			{
				class: { slip: true, open: view.open || readonly },
				tabindex: -1,
				"aria-label": t("title"),
			},
			[
				!readonly && header(view, slip),
				(view.open || readonly) && [
					$("div", { class: "labels" }, [
						$("span", {}, [t("event")]),
						$("span", {}, [t("odds")]),
					]),
					$("div", { class: "bets" }, [
						$("slot", { name: "section" }),
						$("ul", {}, slip?.bets.map((bet) => pick(view, bet)) ?? []),
					]),
					slip &&
						(selectedStep === "confirm"
							? confirm(view, slip)
							: select(view, slip)),
				],
			],
		),
	];
};
