/*
 * Shows badges in every look of the list and with contents from one digit to a word; the empty
 * first look gives a tag without attributes.
 */
import "../../kvw/source/atoms/bubble/bubble";
import type { Control } from "../control";

const looks = [
	"",
	"subtle",
	"primary",
	"accent",
	"success",
	"warning",
	"danger",
	"info",
];

export default {
	title: "Badge",
	examples: {
		Looks: looks.map((look) => `<kv-bubble ${look}>12</kv-bubble>`).join(" "),
		"One figure to many": ["3", "128", "1,024", "new"]
			.map((text) => `<kv-bubble subtle>${text}</kv-bubble>`)
			.join(" "),
		"Beside a text": `Notifications <kv-bubble danger>4</kv-bubble>`,
	},
} satisfies Control;
