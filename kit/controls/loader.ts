/*
 * Shows the spinner in both looks and in two sizes, set through a custom property.
 */
import "../../kvw/source/atoms/loader/loader";
import type { Control } from "../control";

export default {
	title: "Spinner",
	examples: {
		Looks: `<kv-loader></kv-loader> <kv-loader secondary></kv-loader>`,
		Sizes: `<kv-loader style="--loader-size:3.5em"></kv-loader> <kv-loader style="--loader-size:20em"></kv-loader>`,
	},
} satisfies Control;
