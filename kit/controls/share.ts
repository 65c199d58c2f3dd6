/*
 * Shows the kv-share element with a long address and with a short one, both as plain markup
 * strings.
 */
import "../../client/components/share/share.component";
import type { Control } from "../control";

export default {
	title: "Share dialog",
	examples: {
		"With the whole address": `<kv-share url="https://kelvane.example/enter/eyJ0b3VybmFtZW50Ijo0MTIsInVzZXIiOjEwMDV9"></kv-share>`,
		"With a short link": `<kv-share url="https://kel.vn/s/x7Kq2"></kv-share>`,
	},
} satisfies Control;
