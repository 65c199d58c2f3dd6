/** Where posts belong. Editors add more at any time, so the language tables don't know all of them. */
export const categories = [
	{ id: 4, slug: "match-reports", name: "Match reports" },
	{ id: 2, slug: "news", name: "News" },
	{ id: 3, slug: "tactics", name: "Tactics" },
	// Nothing has been written yet.
	{ id: 5, slug: "interviews", name: "Interviews" },
	{ id: 1, slug: "uncategorized", name: "Uncategorized" },
] as const;

export type CategorySlug = (typeof categories)[number]["slug"];
