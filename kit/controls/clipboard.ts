/*
 * Shows the copy box with its own text, with a separate text in an attribute, and with a long
 * address that has no spaces.
 */
import "../../kvw/source/atoms/clipboard/clipboard";
import type { Control } from "../control";

export default {
	title: "Copy box",
	examples: {
		"Its own text": `<kv-clipboard>KELVANE-7Q4X</kv-clipboard>`,
		"Another text than the visible one": `<kv-clipboard text="https://example.org/enter/4711">Invite your friends</kv-clipboard>`,
		"A long text": `<kv-clipboard>https://example.org/enter/4711/eyJmIjpbMTIsMTMsMTRdLCJjIjoxMn0eyJmIjpbMTIsMTMsMTRdLCJjIjoxMn0</kv-clipboard>`,
	},
} satisfies Control;
