/*
 * Shows chips alone in their states, and three radio chips in a collection.
 */
import "../../kvw/source/atoms/chip-collection/chip-collection";
import type { Control } from "../control";

/**
 * Text and value are the same word; they are joined without spaces, so no text nodes stand between
 * the chips.
 */
const access = ["Public", "Friends", "Password"]
	.map((text) => `<kv-chip type="radio" value="${text}">${text}</kv-chip>`)
	.join("");

export default {
	title: "Chip",
	examples: {
		States: `<kv-chip>Free</kv-chip> <kv-chip checked>One day</kv-chip>
			<kv-chip disabled>Satellite</kv-chip> <kv-chip checked disabled>Cricket</kv-chip>`,
		"One of a row": `<kv-chip-collection selected="1">${access}</kv-chip-collection>`,
	},
} satisfies Control;
