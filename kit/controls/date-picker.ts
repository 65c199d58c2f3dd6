/*
 * Shows the date picker empty, with a day, and with day and time, where the value adds hours and
 * minutes after a T.
 */
import "../../kvw/source/atoms/date-picker/date-picker";
import type { Control } from "../control";

export default {
	title: "Date picker",
	examples: {
		Empty: `<kv-date-picker></kv-date-picker>`,
		"A birthday": `<kv-date-picker date="1994-09-30"></kv-date-picker>`,
		"With the time": `<kv-date-picker datetime date="2027-04-18T19:30"></kv-date-picker>`,
	},
} satisfies Control;
