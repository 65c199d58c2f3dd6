import type { Screen } from "./screen";

/** An entry in football's season, whose round is being played. */
export default {
	address: "/dashboard/1099/2569/11",
	content: "kv-player",
} satisfies Screen;
