import type { Screen } from "./screen";

/** A cup of 32 matches, of which the 24 of the group stage show first. */
export default {
	address: "/predictions/2/921",
	content: "kv-prediction-games .forecast",
} satisfies Screen;
