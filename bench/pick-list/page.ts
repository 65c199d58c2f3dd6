import { noteChange } from "../../kvw/source/lib/model/changes";
import { market } from "../../kvw/source/lib/testing/market";
import playerTable from "../../kvw/source/organisms/player-table/player-table";
import { locale } from "../../kvw/source/services/texts/translation";
import player_table from "../../sandbox/texts/en/player_table.json";
import { painted } from "../painted";

/** As many players as football's biggest league has. */
const LEAGUE = { clubs: 20, squad: 25 };

const { collection, gameweek, realTeamMemberships, tournament } =
	market(LEAGUE);
const midfielders = realTeamMemberships.filter(
	({ position }) => position === "midfielder",
);

const table = playerTable({
	tournament,
	gameweek,
	collection,
	position: "midfielder",
	round: 8,
	size: 19,
});
Object.assign(table, { loadPlayers: async () => {}, realTeamMemberships });

/** What the builder does after each change of the line-up. */
function showLineUp(): void {
	table.budget = gameweek.budget;
	table.disabled = collection.hasEnoughPosition(table.position);
	noteChange(collection);
}

/** Each is done many times; the round makes each time another one. */
const steps: Record<string, (round: number) => void> = {
	"a pick"(round) {
		const player = midfielders[round % 9];
		const pick = collection.contains(player);
		if (pick) pick.remove();
		else if (player) collection.add(player);
		showLineUp();
	},
	"a new captain"(round) {
		collection.captain = collection.fantasyPlayers[round % 2];
		showLineUp();
	},
	"a typed letter"(round) {
		table.position = "starred";
		table.filter = { name: "jlk"[round % 3] as string };
	},
	"another position"(round) {
		table.filter = {};
		table.position = ["defender", "midfielder"][round % 2];
	},
};

Object.assign(window, {
	steps: Object.keys(steps),
	/** Without a step it takes the time that the measurement needs itself. */
	async run(step: string | undefined, round: number) {
		steps[step ?? ""]?.(round);
		await painted();
	},
	async begin() {
		const texts = new Blob([JSON.stringify({ player_table })]);
		await locale("en", URL.createObjectURL(texts));
		document.body.append(table);
		for (const player of midfielders.slice(20, 22)) collection.add(player);
	},
	fillStore(tournaments: number) {
		for (let count = 0; count < tournaments; count++) market(LEAGUE);
	},
});
