import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/select/select";
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { Translate } from "../texts/translation";
import { lineEvents } from "./lines";
import { eventOf, hasWrongPrice, priceOf, type, typeEvent } from "./typed";

/** A button of a book with an icon alone. */
export const tool = (icon: string, label: string, press: () => unknown) =>
	$(
		"button",
		{
			class: "plain square tool",
			type: "button",
			title: label,
			"aria-label": label,
			"(click)": () => void press(),
		},
		[$("kv-icon", { name: icon })],
	);

/** A control below its label. */
export const field = (label: string, control: Child) =>
	$("label", { class: "field" }, [
		$("span", { class: "label" }, [label]),
		control,
	]);

/** A price or a line; one of 0 is still to be typed. Those who hear the page learn whose it is. */
export const numberField = (
	label: string,
	value: number,
	take: (value: number) => unknown,
	{ isWrong = false, whose = "" } = {},
) =>
	field(
		label,
		$("kv-form-control", {
			type: "number",
			error: isWrong,
			"aria-label": whose ? `${label}: ${whose}` : undefined,
			"[value]": value || undefined,
			"(valueChanged)": (event) => void take(Number(event.value)),
		}),
	);

export const priceField = (label: string, odds: Odds, whose?: string) =>
	numberField(label, priceOf(odds), (value) => type(odds, { odds: value }), {
		isWrong: hasWrongPrice(odds),
		whose,
	});

/** Why a save was refused, beside its button: a toast would lie over the fields. */
export const faultLine = (text: string | undefined, more = {}) =>
	text && $("p", { ...more, key: "fault", class: "fault" }, [text]);

/** Whose line it is. Several lines of a player differ by their place alone while they are typed. */
export const lineName = (t: Translate, { realPlayer }: Odds, index: number) =>
	`${realPlayer?.allNames}, ${t("@book.line")} ${index + 1}`;

/** What a player's lines are about. */
export const eventField = (
	t: Translate,
	book: Book,
	done: () => unknown,
	events: readonly string[] = lineEvents,
	whose = "",
) =>
	$(
		"kv-select",
		{
			noblank: true,
			value: eventOf(book),
			label: t(`@book.${eventOf(book)}`),
			"aria-label": [t("@book.event"), whose].filter(Boolean).join(": "),
			"(change)": ({ value }) => {
				typeEvent(book, value as (typeof lineEvents)[number]);
				done();
			},
		},
		events.map((event) =>
			$("option", { key: event, value: event }, [t(`@book.${event}`)]),
		),
	);
