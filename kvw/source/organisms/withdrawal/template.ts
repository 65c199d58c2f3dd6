/*
 * Draws the whole wizard: its style and the one step that `wizard.step` names. The bare imports
 * are there for their side effects, so that the elements used by the steps are defined. The steps
 * read the wizard and call its methods, and key presses in any of them go to `goOn`.
 */
import { retry } from "../../services/loading/load-failure";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/link/link";
import "../../atoms/loader/loader";
import "../../atoms/toggle/toggle";
import { $, type Child } from "../../lib/template";
import "../../molecules/payment-provider/payment-provider";
import { goOn, header, result } from "../../services/payments/steps";
import { amountStep } from "./amount-step";
import { bankTransferStep, verificationStep } from "./details-steps";
import { methodsStep } from "./methods-step";
import css from "./style.css?inline";
import type { Withdrawal } from "./withdrawal";

/** The wallet's reasons, as it gives them. */
const reasons = ({ errorMessages }: Withdrawal) =>
	errorMessages.map(({ field, message }) =>
		$("p", { key: field }, [`${field} ${message}`]),
	);

/** Without the methods nothing can begin, but nothing has been refused either. */
const errorStep = (wizard: Withdrawal): Child => {
	// A refusal with reasons lists them, otherwise a general apology stands there. The retry
	// button appears only while user or methods are lacking, since `firstStep` loads just these.
	const { errorMessages, methods, t, user } = wizard;
	return [
		header(wizard, "An error occured"),
		$("div", { class: "failure", role: "alert" }, [
			$("kv-icon", { name: "ui--warning" }),
			errorMessages.length
				? reasons(wizard)
				: [$("p", {}, [t("happened")]), $("p", {}, [t("excuse")])],
			!(methods && user) &&
				$("kv-button", { bordered: true, ...retry(() => wizard.firstStep()) }, [
					t("@failure.again"),
				]),
		]),
	];
};

/**
 * Typed over every step name, so a new step without an entry doesn't compile.
 */
const steps: Record<Withdrawal["step"], (wizard: Withdrawal) => Child> = {
	"methods-step": methodsStep,
	"amount-step": amountStep,
	"verification-step": verificationStep,
	"bank-transfer-step": bankTransferStep,
	"result-step": (wizard) => result(wizard.result),
	"error-step": errorStep,
};

/**
 * The key changes with the step, which keeps elements of one step from being reused for the next.
 */
export default (wizard: Withdrawal) => [
	$("style", {}, [css]),
	$(
		"div",
		{
			key: wizard.step,
			class: ["step", wizard.step],
			"(keydown)": (event) => goOn(wizard, event),
		},
		[steps[wizard.step](wizard)],
	),
];
