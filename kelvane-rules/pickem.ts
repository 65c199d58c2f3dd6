interface PickemType {
	readonly game: string;
	readonly event: string;
	/** How many players a new row has. 3 for a type without an entry. */
	readonly defaultPlayers: number;
}

export const pickem: {
	/** The least and the most rows of a tournament, both allowed. */
	readonly rows: { readonly min: number; readonly max: number };
	readonly types: Readonly<Record<"2way" | "3way", PickemType>>;
} = {
	rows: { min: 3, max: 15 },
	types: {
		"2way": { game: "match", event: "points", defaultPlayers: 2 },
		"3way": { game: "duel", event: "points", defaultPlayers: 3 },
	},
};
