import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/select/select";
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Translate } from "../texts/translation";
import { lineEvents } from "./lines";
import { eventOf, typeEvent } from "./typed";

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

/** A price or a line; one of 0 is still to be typed. */
export const numberField = (
	label: string,
	value: number,
	take: (value: number) => unknown,
) =>
	field(
		label,
		$("kv-form-control", {
			type: "number",
			"[value]": value || undefined,
			"(valueChanged)": (event) => void take(Number(event.value)),
		}),
	);

/** What a player's lines are about. */
export const eventField = (
	t: Translate,
	book: Book,
	done: () => unknown,
	events: readonly string[] = lineEvents,
) =>
	$(
		"kv-select",
		{
			noblank: true,
			value: eventOf(book),
			label: t(`@book.${eventOf(book)}`),
			"aria-label": t("@book.event"),
			"(change)": ({ value }) => {
				typeEvent(book, value as (typeof lineEvents)[number]);
				done();
			},
		},
		events.map((event) =>
			$("option", { key: event, value: event }, [t(`@book.${event}`)]),
		),
	);
