/*
 * Draws a question with its picture, a field if the type needs one, and the buttons that go with
 * the type. The buttons decide nothing themselves: they call the prompt, which emits the answer or
 * the refusal. What is typed is kept in the prompt, and each change draws it again.
 */
import { $, type VNode } from "../../lib/template";
import { isSecond } from "../../services/page/double-click";
import type { Prompt } from "./prompt";
import css from "./style.css?inline";

const refusal = (
	prompt: Prompt,
	text: string,
	press = () => prompt.cancel(),
): VNode => $("kv-button", { bordered: true, "(click)": press }, [text]);

/** What one says yes to is played or paid, or else lost. A notice is only taken note of. */
const lookOf = ({ level, type }: Prompt) => {
	if (type === "ok") return "primary";
	return level === "danger" ? "danger" : "accent";
};

const consent = (
	prompt: Prompt,
	text: string,
	analytics: Record<`ga-${string}`, unknown> = {},
): VNode =>
	$(
		"kv-button",
		{
			...analytics,
			[lookOf(prompt)]: true,
			// What asks for money may have come under the second half of a double click.
			"(click)": (event) => {
				// Payments alone ignore the second click; any other question takes it as an
				// answer.
				if (prompt.context !== "confirm" || !isSecond(event)) prompt.submit();
			},
		},
		[text],
	);

/** What analytics learn when a buy-in is confirmed. */
function buyIn({ context, tournament }: Prompt) {
	// The value is the buy-in plus the rake, so 10 and 1 give 11. Without a tournament both label
	// and value are undefined.
	return {
		"ga-category": "buyin",
		"ga-action": context,
		"ga-label": tournament?.id,
		"ga-value": tournament && tournament.buyIn + tournament.rake,
	};
}

function responses(prompt: Prompt): VNode[] {
	const { t } = prompt;
	if (prompt.type === "yesno")
		return [refusal(prompt, t("no")), consent(prompt, t("yes"), buyIn(prompt))];
	if (prompt.type === "ok") return [consent(prompt, t("ok"))];
	if (prompt.type === "custom")
		return [
			refusal(prompt, prompt.cancelButtonName),
			consent(prompt, prompt.submitButtonName),
		];
	// What is left are the types with a field. With `skipBtnName` the second button sends an empty
	// answer, which passes by the check of the length; otherwise it cancels.
	return [
		$(
			"kv-button",
			{
				primary: true,
				disabled: !prompt.canSubmit,
				"(click)": () => prompt.submit(),
			},
			[t("submit")],
		),
		prompt.skipBtnName
			? refusal(prompt, prompt.skipBtnName, () => prompt.skip())
			: refusal(prompt, prompt.cancelBtnName || t("cancel")),
	];
}

const field = (prompt: Prompt): VNode =>
	$("kv-form-control", {
		type: prompt.type || "text",
		"aria-label": prompt.title || prompt.t("answer"),
		"*focused": prompt.focused,
		"[value]": prompt.answer,
		"(valueChanged)": (event) => {
			prompt.answer = String(event.value ?? "");
			// Whether the answer can be submitted depends on its length, so the button's disabled
			// state has to be worked out again.
			prompt.render();
		},
	});

export default (prompt: Prompt) => {
	const { className, icon, image, level = "info", title } = prompt;
	// Without a title the question itself takes the role of the heading.
	return [
		$("style", {}, [css]),
		$("div", { class: ["prompt", className] }, [
			$(
				"button",
				{
					class: "plain cross",
					type: "button",
					"aria-label": prompt.t("@modal.close"),
					"(click)": () => prompt.cancel(),
				},
				[$("kv-icon", { name: "ui--cross" })],
			),
			image
				? $("img", { src: image, alt: "" })
				: $("kv-icon", {
						class: ["picture", level, { custom: icon }],
						name: prompt.defaultIcon,
					}),
			title && $("h2", { class: "question title" }, [title]),
			$(
				"div",
				{
					class: "question",
					...(!title && { role: "heading", "aria-level": 2 }),
				},
				[{ "[innerHTML]": prompt.question ?? "" }],
			),
			prompt.hasField && field(prompt),
			$("div", { class: "responses" }, responses(prompt)),
		]),
	];
};
