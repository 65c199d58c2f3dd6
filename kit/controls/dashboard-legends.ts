/*
 * Shows the legends for points and for player states, each once without a sport and once with one,
 * since the sport attribute is all that the pairs differ in.
 */
import "../../kvw/source/molecules/player-score-bubble/player-score-bubble";
import "../../kvw/source/molecules/player-status-info/player-status-info";
import type { Control } from "../control";

export default {
	title: "Legends of the field",
	examples: {
		Points: `<kv-player-score-bubble></kv-player-score-bubble>`,
		"Points in golf": `<kv-player-score-bubble sport="golf"></kv-player-score-bubble>`,
		"Who plays": `<kv-player-status-info></kv-player-status-info>`,
		"Who races": `<kv-player-status-info sport="cycling_vm"></kv-player-status-info>`,
	},
} satisfies Control;
