/*
 * Gathers what can lie over a page or hold it up: dialogs, questions, toasts, cards beside the
 * pointer, tips and a loading area. Those that need an action are started by buttons, so nothing
 * opens before a click, while the rest are plain markup or an element made on opening. The imports
 * without a name are there for their effect, as they bring in the custom elements that the markup
 * uses by tag.
 */
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/loading/loading";
import "../../kvw/source/atoms/modal/modal";
import "../../kvw/source/atoms/notification/notification";
import "../../kvw/source/atoms/popover/popover";
import "../../kvw/source/atoms/tooltip/tooltip";
import "../../kvw/source/molecules/prompt/prompt";
import pushReceiver from "../../kvw/source/atoms/push-receiver/push-receiver";
import { e } from "../../kvw/source/lib/e";
import { modal, prompt } from "../../kvw/source/services/overlays/modal";
import { notify } from "../../kvw/source/services/overlays/notify";
import type { Control } from "../control";

/**
 * The space at the end keeps the sentences apart when the text is repeated. It also goes into a
 * quoted attribute below, so it must not contain double quotes.
 */
const LONG =
	"A bonus counts once you have entered ten paid tournaments within thirty days of your first deposit; until then you can play with it, but not withdraw it. ";

/**
 * Turns each entry into a button with the key as its label. Actions run on click, and what they
 * return is ignored.
 */
const buttons = (actions: Record<string, () => unknown>) => () => {
	const row = document.createElement("div");
	row.style.cssText = "display: flex; flex-wrap: wrap; gap: 8px";
	for (const [name, action] of Object.entries(actions)) {
		const button = e("kv-button", name, { bordered: true });
		button.addEventListener("click", action);
		row.append(button);
	}
	return row;
};

const ask = (question: string, options: object) => async () => {
	// A rejected question becomes an ordinary answer here, so the toast appears for either outcome
	// and no rejection is left unhandled.
	const answer = await prompt(question, options).catch((reason) => reason);
	notify(`The answer is: ${answer}`, { timeout: 3000 });
};

/**
 * A function rather than one shared element, because a node can be in only one place: a second
 * dialog would take it from the first.
 */
const text = () =>
	e(
		"p",
		{ style: "max-width: 460px; padding: 0 16px" },
		"Your team is in. You can change it until the first match starts, and follow its points on the dashboard.",
	);

export default {
	title: "Dialog, question, toast, card and tip",
	examples: {
		Dialogs: buttons({
			"With a header": () => modal(text(), { header: "Good luck, Anna" }),
			"Content alone": () => modal(text()),
			Large: () => modal(text(), { header: "Team of the round", large: true }),
		}),
		Questions: buttons({
			"Yes or no": ask("Enter for ₹ 50? The entry is paid at once.", {
				type: "yesno",
				title: "Enter the tournament",
			}),
			Notice: ask("Transfers are closed until the round has ended.", {
				type: "ok",
				level: "warning",
			}),
			"Two choices": ask("Leave without saving your team?", {
				type: "custom",
				level: "danger",
				submitBtnName: "Leave",
				cancelBtnName: "Stay",
			}),
			"A typed answer": ask("What is the entry code?", { min: 4 }),
		}),
		Toasts: buttons({
			Success: () =>
				notify("Your team is saved.", { level: "success", timeout: 5000 }),
			// The second argument may be just the level, or an object when a timeout is wanted as
			// well.
			Warning: () => notify("The round starts in five minutes.", "warning"),
			"A long one": () => notify(LONG.repeat(5)),
			Danger: () =>
				notify(
					"The payment was refused. Try another card, or ask your bank.",
					"danger",
				),
			"A push message": () =>
				pushReceiver().showMessage({
					title: "Goal for Orlivsk Rovers",
					body: "Your captain has scored: you are third now.",
				}),
		}),
		"Toasts in the page": `<kv-notification level="static">Your documents are being checked.</kv-notification>`,
		"A card beside the pointer": `<div class="row card" style="max-width:300px">Devraj Malhotra <span class="figure">9.5</span>
			<kv-popover padded>Bowler, Coromandel Kites<br>42 points in the last round</kv-popover></div>`,
		Tips: `<p style="padding-top:24px">Rake 10% <kv-tooltip text="What the house keeps of each buy-in"><kv-icon name="ui--info"></kv-icon></kv-tooltip>
			Bonus <kv-tooltip text="${LONG}"><kv-icon name="ui--info"></kv-icon></kv-tooltip></p>`,
		"A part that loads": () => {
			// The area is made anew for each opening, so its three seconds start then and not when
			// the module loads.
			const area = e("kv-loading", text()) as HTMLElement & {
				pending: Promise<unknown>[];
			};
			// The promise has to be in the list of pending ones for the area to wait for it; it
			// resolves without a value.
			area.pending.push(new Promise((resolve) => setTimeout(resolve, 3000)));
			return area;
		},
	},
} satisfies Control;
