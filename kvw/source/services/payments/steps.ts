import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/link/link";
import type { ComponentElement } from "../../lib/component/element";
import { isHandedIn } from "../../lib/keyboard";
import { $, type Child, type VNode } from "../../lib/template";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../molecules/transaction-request-status/transaction-request-status";
import { dialogCross } from "../overlays/dialog-cross";
import { drawStep } from "../overlays/draw-step";
import { AS_TYPED, sumText } from "../texts/money";
import type { Translate } from "../texts/translation";
import { notice, type Till } from "./pay";

/** What the steps of both payment wizards share. `look/payment-steps.css` dresses it. */
interface Wizard extends Till {
	t: Translate;
	/** A request is on its way, or has been taken. */
	readonly $isSubmitting: boolean;
	firstStep(): unknown;
	closeModal(): unknown;
}

/** What takes the focus when a step begins: its title, or the payment that the last one shows. */
const START = ".title, kv-transaction-request-status";

export const showStep = (wizard: ComponentElement): void =>
	drawStep(wizard, START);

/** Where a payment has ended, or still waits, within its wizard. */
export const result = (request?: TransactionRequest): VNode =>
	$("kv-transaction-request-status", {
		tabindex: -1,
		transaction: request?.id,
	});

/** Enter in a field presses the button that leads on. */
export function goOn(wizard: ComponentElement, event: KeyboardEvent): void {
	if (!isHandedIn(event)) return;
	// What is typed only now was not handed in.
	let isSame = true;
	const note = () => {
		isSame = false;
	};
	wizard.addEventListener("input", note);
	// The button learns of the last letter when it is drawn.
	wizard.render(() => {
		wizard.removeEventListener("input", note);
		const selector = "footer > :last-child:not([disabled])";
		if (isSame)
			wizard.shadowRoot?.querySelector<HTMLElement>(selector)?.click();
	});
}

/** A title and the way out, and once a method is chosen its logo and the way back to all of them. */
export const header = (
	wizard: Wizard,
	title: Child,
	{ hasBack = false, logo = "" } = {},
): VNode =>
	$("header", { class: "dialog-head" }, [
		hasBack &&
			$(
				"button",
				{
					class: "plain back",
					type: "button",
					"aria-label": wizard.t("back"),
					disabled: wizard.$isSubmitting,
					"(click)": () => wizard.firstStep(),
				},
				[$("kv-icon", { name: "ui--left" })],
			),
		$("h2", { class: "title", tabindex: -1 }, [
			logo &&
				$("kv-icon", { class: ["default-col", logo], name: `social--${logo}` }),
			title,
		]),
		dialogCross(wizard.t),
	]);

interface Bounds {
	least: number;
	most: number;
	/** Where the amount may lie. */
	hint: string;
}

/** Below an amount: where it may lie, and beside that what is missing when it doesn't. */
export function range(
	{ t }: Pick<Wizard, "t">,
	amount: number,
	{ hint, least, most }: Bounds,
): VNode {
	const sum = (bound: number) => ({ amount: sumText(t, bound, AS_TYPED) });
	const missing =
		(amount < least && t("atLeast", sum(least))) ||
		(amount > most && t("atMost", sum(most)));
	return $("p", { id: "range" }, [
		$("span", { class: "soft" }, [hint]),
		$("span", { class: "missing", role: "status" }, [missing]),
	]);
}

/**
 * Cancels, or takes the next step; above it what became of the last attempt, if it made nothing. They
 * stay in sight together, however long the step is.
 */
export const buttons = (wizard: Wizard, next: VNode): VNode =>
	$("footer", { class: "answers" }, [
		notice(wizard),
		$("kv-button", { bordered: true, "(click)": () => wizard.closeModal() }, [
			wizard.t("cancel"),
		]),
		next,
	]);

/** The way to people who help with payments. */
export const support = ({ t }: Pick<Wizard, "t">): VNode =>
	$("p", { class: "soft support" }, [
		`${t("problems")} `,
		$("kv-link", { route: "support-deposit", target: "_blank" }, [
			t("support"),
		]),
	]);
