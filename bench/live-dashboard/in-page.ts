import type { Widgets } from "../../journeys/support/widgets";

// The page gets each of these functions alone, so they share nothing and name no
// functions of their own.

/** Resolves when a figure has changed and is painted. The path leads through shadow roots. */
export function nextChange(path: string): Promise<void> {
	let root: ParentNode = document;
	for (const selector of path.split(" ")) {
		const element = root.querySelector(selector);
		if (!element) throw new Error(`${selector} is missing.`);
		root = element.shadowRoot ?? element;
	}
	return new Promise((resolve) => {
		const observer = new MutationObserver(() => {
			observer.disconnect();
			requestAnimationFrame(() => setTimeout(resolve));
		});
		const options = { characterData: true, childList: true, subtree: true };
		observer.observe(root as Element, options);
	});
}

/** How long each frame takes, in ms, for so long. */
export async function watchFrames(duration: number): Promise<number[]> {
	const times: number[] = [];
	const begin = performance.now();
	let last = begin;
	while (last - begin < duration) {
		await new Promise(requestAnimationFrame);
		const now = performance.now();
		times.push(now - last);
		last = now;
	}
	return times;
}

/** Makes records of other tournaments, entries, players and matches, until there are so many. */
export function fillStore(wanted: number): void {
	const { models }: Widgets = Reflect.get(globalThis, "kvWidgets");
	const classes = models.FantasyTeam.models;
	let count = 0;
	for (const { all } of Object.values(classes)) count += all.length;
	for (let id = 10_000_000 + count; count < wanted; id++) {
		// Tournaments and matches have many of the others.
		count += 8;
		const fantasyTeamId = id;
		const tournamentId = id - (id % 50);
		const realMatchId = id - (id % 30);
		const realPlayerId = id;
		classes.Tournament.create({ id: tournamentId, gameType: "football" });
		classes.FantasyTeam.create({ id, tournamentId, score: 3 });
		classes.Gameweek.create({ id, tournamentId, fantasyTeamId, gameweek: 1 });
		classes.FantasyPlayer.create({ id, realPlayerId });
		classes.RealMatch.create({ id: realMatchId, seasonId: 1 });
		classes.RealPlayer.create({ id, lastName: "Marín" });
		classes.SeasonPrice.create({ id, realPlayerId, seasonId: 1, price: 5 });
		classes.RealPlayerMatchStat.create({ id, realPlayerId, realMatchId });
		classes.RealMatchEvent.create({ id, realPlayerId, realMatchId });
		classes.Prediction.create({ id, tournamentId, fantasyTeamId, realMatchId });
	}
}

/** Presses the tester's button, which stands in the header's panel. */
export function startRecording(): void {
	const header = document.querySelector("kv-header")?.shadowRoot;
	const bar = header?.querySelector("kv-record")?.shadowRoot;
	const button = bar?.querySelector<HTMLElement>(".record");
	if (!button) throw new Error("There is no recorder.");
	button.click();
}
