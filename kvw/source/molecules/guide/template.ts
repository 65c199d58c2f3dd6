/*
 * Draws one step of the tour as a dialog: header with the way back, icon and title, then the
 * message, then a footer with progress, a close button and the step's own buttons. Presses go to
 * the guide's methods, which only send events. Texts go through `guide.text`, except the label of
 * the back arrow.
 */
import { $, type Child } from "../../lib/template";
import type { TourButton } from "../../services/walkthrough/progress";
import type { Guide } from "./guide";
import css from "./style.css?inline";

/** What the buttons do, and say without a title of their own. The others are addresses. */
const kinds: Record<
	string,
	{ text: string; hasTitle?: boolean; press: (guide: Guide) => void }
> = {
	next: { text: "next", hasTitle: true, press: (guide) => guide.next() },
	target: {
		text: "next",
		hasTitle: true,
		press: (guide) => guide.targetElement(),
	},
	end: { text: "end", press: (guide) => guide.end() },
	close: { text: "close_btn", press: (guide) => guide.end() },
};

function button(guide: Guide, entry: TourButton): Child {
	const { href, title = "", transparent } = entry;
	// The arrow beside the title leads back.
	if (href === "prev") return undefined;
	const looks = {
		key: href,
		bordered: Boolean(transparent),
		transparent: Boolean(transparent),
		primary: !transparent,
	};
	// An address such as "#lobby" isn't in the table: the button gets it as `href`, and the tour
	// moves on as well.
	const kind = kinds[href];
	if (!kind)
		return $(
			"kv-button",
			{ ...looks, href, "(button:clicked)": () => guide.next() },
			[guide.text(title)],
		);
	// A title counts only where `hasTitle` is set: `next` with "start" reads that text, `end`
	// keeps its own. An empty title counts as none.
	return $("kv-button", { ...looks, "(click)": () => kind.press(guide) }, [
		guide.text((kind.hasTitle && title) || kind.text),
	]);
}

/**
 * An empty list is still a list and gives no buttons; only a missing one brings "next".
 */
const buttons = (guide: Guide): Child =>
	guide.buttons
		? guide.buttons.map((entry) => button(guide, entry))
		: $(
				"kv-button",
				{ class: "next", primary: true, "(click)": () => guide.next() },
				[guide.text("next")],
			);

/**
 * Steps count from 0: with `stepCount` 3 and `stepNumber` 1 the second mark is the present one.
 */
const progress = ({ stepCount, stepNumber }: Guide): Child =>
	$(
		"span",
		{ class: "steps", "aria-hidden": "true" },
		Array.from({ length: stepCount }, (_, step) =>
			$("i", { class: { present: step === stepNumber } }),
		),
	);

export default (guide: Guide) => {
	const { client, icon, iconByClient, message, showPrevButton, t, titleStep } =
		guide;
	// The negative tabindex lets the guide's `focus` reach the box without making it a tab stop.
	// The ARIA references are set only when the elements they name are drawn.
	return [
		$("style", {}, [css]),
		$(
			"section",
			{
				class: "box",
				role: "dialog",
				tabindex: -1,
				"aria-labelledby": titleStep && "title",
				"aria-describedby": message && "message",
			},
			[
				$("header", {}, [
					showPrevButton &&
						$(
							"kv-button",
							{
								bordered: true,
								transparent: true,
								rounded: true,
								"aria-label": t("@header.back"),
								"(click)": () => guide.prev(),
							},
							[$("kv-icon", { name: "ui--arrow_left" })],
						),
					icon &&
						$("kv-icon", {
							class: `${client}-${icon}`,
							name: iconByClient,
							fallback: "tours--trophy",
						}),
					titleStep &&
						$("h2", { id: "title", class: "title" }, [guide.text(titleStep)]),
				]),
				message && $("p", { id: "message" }, [guide.text(message)]),
				$("footer", {}, [
					progress(guide),
					$(
						"button",
						{
							class: "plain close",
							type: "button",
							"(click)": () => guide.end(),
						},
						[guide.text("close")],
					),
					buttons(guide),
				]),
			],
		),
	];
};
