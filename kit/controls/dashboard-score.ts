/*
 * Shows the round switcher and the score summary for three entries. Each entry is created at load,
 * and the markup carries only record ids, from which the elements have to find their data. The
 * last example changes the records of the first entry on a click, and since the entry is shared,
 * those changes reach its other examples too.
 */
import "../../kvw/source/molecules/score-summary/score-summary";
import "../../kvw/source/molecules/team-gameweek-switcher/team-gameweek-switcher";
import "../../kvw/source/atoms/button/button";
import { entry } from "../../kvw/source/lib/testing/entry";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { Gameweek } from "../../kvw/source/models/gameweek";
import { User } from "../../kvw/source/models/user";
import type { Control } from "../control";

const marcus = User.create({ id: 96_001, uid: 71, name: "Marcus Okonkwo" });

function play(name: string, fields: object = {}) {
	// The fields come after the six rounds and can replace them: the single entry passes rounds:
	// [2] and so has one round, the same that its switcher asks for.
	const gameweek = entry({ rounds: [1, 2, 3, 4, 5, 6], ...fields });
	const { fantasyTeam, tournament } = gameweek;
	Object.assign(gameweek, { score: 58, roundRank: 17 });
	// When there is no team, the values go into an object that nobody keeps, instead of throwing.
	Object.assign(fantasyTeam ?? {}, {
		name,
		userId: marcus.id,
		score: 1204,
		rank: 9,
	});
	const records = `tournament="${tournament?.id}" team="${fantasyTeam?.id}"`;
	return { gameweek, records, tournament };
}

const season = play("Saffron Strikers", { fantasyTeamsCount: 230 });
const stages = play("The Unbelievably Long-Named Wanderers of Port Corvenia", {
	fantasyTeamsCount: 48_210,
	details: { stages: { 3: 5, 6: 5 } },
});
const single = play("One-Day Wonders", { rounds: [2] });

const switcher = (attributes: string) =>
	`<kv-team-gameweek-switcher ${attributes}></kv-team-gameweek-switcher>`;

const summary = ({ gameweek, tournament }: ReturnType<typeof play>) => `
	<kv-score-summary gameweek="${gameweek.id}" tournament="${tournament?.id}">
		<kv-button slot="refresh" bordered>Refresh</kv-button>
	</kv-score-summary>`;

export default {
	title: "Round and score of an entry",
	examples: {
		"The switcher": switcher(`${season.records} round="2"`) + summary(season),
		"With stages": switcher(`${stages.records} round="4"`) + summary(stages),
		"One round": switcher(`${single.records} round="2"`),
		"Days of the year": switcher(`${season.records} round="2" gw-as-date`),
		"A score that a click changes": () => {
			const box = document.createElement("div");
			box.innerHTML = summary(season);
			// The listener sits on the box, so a click anywhere in the summary counts, the one on
			// the refresh button included.
			box.addEventListener("click", () => {
				// The figures are read anew at each click, not remembered from the first.
				const { fantasyTeam, id, roundRank, score = 0 } = season.gameweek;
				FantasyTeam.create({
					id: fantasyTeam?.id,
					score: (fantasyTeam?.score ?? 0) + 6,
				});
				// The first click takes the round score from 58 to 64 and the team's from 1204 to
				// 1210. The rank climbs by four, 17, 13, 9, 5, 1, and then stays at 1.
				Gameweek.create({
					id,
					score: score + 6,
					roundRank: Math.max(1, (roundRank ?? 1) - 4),
				});
			});
			return box;
		},
	},
} satisfies Control;
