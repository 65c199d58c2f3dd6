import type { SportName } from "../../../../kelvane-rules";

/** The key of what an event tells. Skiers' places have one text for many kinds. */
export function textKey(mainType: string, sport?: SportName): string {
	if (sport !== "cc_ski") return mainType;
	const [prefix = "", suffix = ""] = mainType.split("_");
	if (prefix.includes("heat") && suffix.includes("rank")) return prefix;
	if (/^time[01]$/.test(prefix) || prefix.includes("top")) return prefix;
	return prefix.includes("rank") ? "rank_ordinal" : mainType;
}
