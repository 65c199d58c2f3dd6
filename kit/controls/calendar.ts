/*
 * Shows calendar fields without a day from markup, and one with a day set as a property on a
 * created element.
 */
import "../../kvw/source/atoms/calendar/calendar";
import type { Control } from "../control";

export default {
	title: "Calendar",
	examples: {
		"A period": `<kv-calendar placeholder="From"></kv-calendar> <kv-calendar placeholder="To"></kv-calendar>`,
		Primary: `<kv-calendar primary placeholder="Pinned until"></kv-calendar>`,
		"With a day": () => {
			const calendar = document.createElement("kv-calendar");
			calendar.ariaLabel = "Pinned until";
			// Months count from zero: 3 is April, so this is local midnight on 18 April 2027, in
			// milliseconds.
			calendar.value = new Date(2027, 3, 18).valueOf();
			return calendar;
		},
	},
} satisfies Control;
