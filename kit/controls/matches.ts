/*
 * Lays out match cards for duels, cricket, races and golf in the states a match can be shown in.
 * The matches are made first, and the markup then carries nothing but their ids, so each card has
 * to look its match up by id. Status, score, bout and details are varied from card to card, which
 * makes this the place to see how a change to the card affects different sports.
 */
import "../../kvw/source/molecules/match-status/match-status";
import { match } from "../../kvw/source/lib/testing/match";
import type { RealMatch } from "../../kvw/source/models/real-match";
import type { Control } from "../control";

/**
 * Returns markup rather than elements. The second card, at index 1, gets the active class, and the
 * fixed width keeps the cards as narrow as in a column.
 */
const cards = (...matches: RealMatch[]) =>
	`<div style="max-width:340px">${matches
		.map(({ id }, index) => {
			const looks = index === 1 ? 'class="active"' : "";
			return `<kv-match-status match="${id}" ${looks}></kv-match-status>`;
		})
		.join("")}</div>`;

/**
 * Takes the class out of the finished markup, so that no card stands out. It relies on the exact
 * text that cards writes: if the attribute is spelled differently there, nothing is replaced here.
 */
const plain = (...matches: RealMatch[]) =>
	cards(...matches).replaceAll('class="active"', "");

const teams = ["Wexham Rovers", "Borussia Nordkirchen"];
/**
 * Shared by several duels below; a change here shows in each of them.
 */
const score = [2, 1];

/**
 * These examples are strings, built once while the module loads, so all matches exist before any
 * card is drawn.
 */
export default {
	title: "Matches",
	examples: {
		"How a duel stands": plain(
			match("football", { teams }),
			match("football", { teams, score, status: "live" }),
			match("football", { teams, score, status: "paused" }),
			match("football", { teams, score: [0, 10], status: "ended" }),
			match("football", { teams, score, status: "confirmed" }),
			match("football", { teams, score: [0, 0], status: "cancelled" }),
		),
		Cricket: plain(
			match("cricket", {
				teams: ["Coromandel Chargers", "Konkan Kings"],
				status: "live",
				score: [181, 113],
				details: { periods: 20, subScore: [6, 10], phases: [20, 13.4] },
			}),
			match("cricket", {
				teams: ["Malwa Mavericks", "Deccan Dynamos"],
				status: "confirmed",
				score: [347, 412],
				details: { matchType: "test", subScore: [10, 8] },
			}),
		),
		"Other duels": plain(
			match("basket", {
				teams: ["Harbour Hawks", "Steel City"],
				status: "live",
				score: [100, 91],
			}),
			match("dota2", {
				teams: ["Void Walkers", "Ember"],
				status: "live",
				bout: 0,
				score,
			}),
			match("hockey", { teams: ["Fjord HK"] }),
		),
		"Races and stages": plain(
			match("cycling", {
				status: "live",
				bout: 0,
				details: {
					name: "Bellefosse / Courtivaux",
					distance: 198,
					endTime: "2027-01-16T18:04:00",
				},
			}),
			match("cycling", {
				status: "confirmed",
				bout: 1,
				details: { matchType: "climb", finishLine: 33 },
			}),
			match("cycling", {
				bout: 2,
				details: { matchType: "sprint", finishLine: 66 },
			}),
			match("cycling", {
				bout: 3,
				details: { matchType: "climb", finishLine: 99, difficulty: 2 },
			}),
			match("cc_ski", {
				status: "paused",
				details: { name: "Hradnice", distance: 20, tag: "women" },
			}),
			match("ski_jump", {
				status: "cancelled",
				details: { name: "Valbruna Alta", distance: 137, tag: "men" },
			}),
			match("horses", {
				status: "ended",
				details: { name: "Fjordbanen", periods: 6 },
			}),
		),
		Golf: plain(
			match("golf", {
				status: "live",
				bout: 0,
				details: {
					name: "Cape Lorne Invitational",
					endTime: "2027-01-19T18:00:00",
				},
			}),
			match("golf", { status: "confirmed", bout: 1 }),
			match("golf", { status: "live", bout: 2 }),
			match("golf", { bout: 3 }),
			match("curling", { bout: 3 }),
		),
	},
} satisfies Control;
