/*
 * Draws the first step, where a method is chosen. It shows a loader until both user and methods
 * are there, then either a list whose rows lead to `amountStep`, or the same list made inert below
 * the reason why nothing can be withdrawn.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { header } from "../../services/payments/steps";
import type { Withdrawal } from "./withdrawal";

/**
 * Without `choose` the rows get no click handler, so a covered list leads nowhere even if a click
 * is dispatched by script.
 */
const rows = (
	{ methods = [] }: Withdrawal,
	choose?: (method: NonNullable<Withdrawal["activeMethod"]>) => void,
): VNode[] =>
	methods.map((method, index) =>
		$("kv-payment-provider", {
			key: method.id,
			provider: JSON.stringify(method),
			last: index === methods.length - 1,
			"(click)": choose && (() => choose(method)),
		}),
	);

/** Why nothing can be withdrawn yet, above the methods that will be there. */
const held = (wizard: Withdrawal, reason: Child): Child => [
	$("div", { class: "notice held" }, [
		$("kv-icon", { name: "ui--warning_icon" }),
		$("span", {}, [reason]),
	]),
	$("div", { class: "covered", inert: true }, rows(wizard)),
];

function unverified({ t, user }: Withdrawal): Child {
	// A `null` or empty reason falls back to the general text.
	if (user?.status === "suspended") return user.reason || t("suspended");
	return [
		`${t("verify")} `,
		$("kv-link", { route: "user-verification", "data-modal-action": "close" }, [
			t("here"),
		]),
	];
}

/**
 * The order matters: `isVerified` is also false while there is no user, so checking it first would
 * ask people to verify themselves during loading.
 */
function body(wizard: Withdrawal): Child {
	const { isVerified, methods, restrictedWithdrawal, t, user } = wizard;
	if (!user || !methods) return $("kv-loader");
	if (!isVerified) return held(wizard, unverified(wizard));
	if (restrictedWithdrawal)
		return held(wizard, { "[innerHTML]": t.html("72hours_await") });
	return rows(wizard, (method) => wizard.amountStep(method));
}

export const methodsStep = (wizard: Withdrawal): Child => [
	header(wizard, wizard.t("request")),
	body(wizard),
];
