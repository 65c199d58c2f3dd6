/*
 * Shows the recorder element in a box that is 268px wide.
 */
import "../../kvw/source/molecules/record/record";
import type { Control } from "../control";

export default {
	title: "Recorder",
	examples: {
		"For testers": `<div style="width:268px"><kv-record></kv-record></div>`,
	},
} satisfies Control;
