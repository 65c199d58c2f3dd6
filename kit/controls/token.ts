/*
 * Shows the kv-token element with a fixed token, as markup without any setup.
 */
import "../../client/components/token/token.component";
import type { Control } from "../control";

export default {
	title: "Invitation to a private tournament",
	examples: {
		"After the save": `<kv-token token="eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOjQxMn0.Qm9sdA"></kv-token>`,
	},
} satisfies Control;
