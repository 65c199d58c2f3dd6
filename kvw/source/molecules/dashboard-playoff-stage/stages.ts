import type { MatchInCollection } from "../../models/match-in-collection";
import type { Prediction } from "../../models/prediction";
import type { PredictionRule } from "../../models/prediction-rule";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";

/** A team that an entry sends to a stage, or has win it. */
export interface Item {
	team: RealTeam;
	/** Whether it came true. */
	winner: boolean;
	/** Whether that is decided. */
	determined: boolean;
	/** The match that decides. */
	match?: RealMatch | undefined;
	points: number;
}

export interface Stage {
	/** Its code, with "_winner" for those who win it. */
	name: string;
	predictions: Item[];
}

interface Forecast {
	predictions: readonly Prediction[];
	predictionRules?: readonly PredictionRule[] | undefined;
	matchInCollections: readonly MatchInCollection[];
}

type Rounds = ReadonlyMap<number, readonly RealMatch[]>;

function roundsOf(matchInCollections: Forecast["matchInCollections"]): Rounds {
	const rounds = new Map<number, RealMatch[]>();
	for (const { realMatch, round } of matchInCollections) {
		if (!realMatch || !round) continue;
		const known = rounds.get(round);
		if (known) known.push(realMatch);
		else rounds.set(round, [realMatch]);
	}
	return new Map([...rounds].sort(([a], [b]) => a - b));
}

/** The code of each play-off round. */
const codesOf = (rounds: Rounds) =>
	[...rounds].flatMap(([round, matches]) => {
		const code = matches.findLast((match) => match.playOffStage)?.playOffStage;
		return code ? { round, code } : [];
	});

/** Who plays in a round comes from the last one before it that was larger, or in groups. */
function matchesBefore(round: number, rounds: Rounds): readonly RealMatch[] {
	const size = rounds.get(round)?.length ?? 0;
	for (let before = round - 1; before > 0; before--) {
		const matches = rounds.get(before) ?? [];
		if (matches.length > size || matches.some((one) => !one.playOffStage))
			return matches;
	}
	return [];
}

const plays = (team: RealTeam) => (match: RealMatch) =>
	match.teams.includes(team);

const isDrawn = ({ teams }: RealMatch) =>
	teams.filter(({ id }) => id > 0).length > 1;

const latest = (matches: readonly RealMatch[]): RealMatch | undefined =>
	matches.toSorted(
		(a, b) => (b.startTime?.valueOf() ?? 0) - (a.startTime?.valueOf() ?? 0),
	)[0];

/** The play-off as an entry foretells it, and what has become of that: who reaches each stage, then who wins. */
export function stagesOf(forecast: Forecast): Stage[] {
	const { matchInCollections, predictionRules = [], predictions } = forecast;
	const rounds = roundsOf(matchInCollections);
	const codes = codesOf(rounds);
	const ruleOf = (round: number) =>
		predictionRules.find((rule) => rule.round === round);
	/** Whoever has missed a stage reaches none after it. */
	const out = new Set<RealTeam>();
	const decide = (item: Item): Item => {
		if (item.determined && !item.winner) out.add(item.team);
		return item;
	};

	const reaching = (round: number): Item[] => {
		const matches = rounds.get(round) ?? [];
		const before = matchesBefore(round, rounds);
		// Between the last match before a stage and its draw nobody knows who plays in it.
		const isKnown =
			before.every((match) => match.isEnded) && matches.every(isDrawn);
		return predictions.flatMap((prediction) => {
			const { realTeam: team, type } = prediction;
			if (type !== "qualification" || prediction.round !== round) return [];
			if (!team) return [];
			const winner = matches.some(plays(team));
			return decide({
				team,
				winner,
				determined: winner || isKnown || out.has(team),
				match: before.find(plays(team)) ?? latest(before),
				points: winner ? (ruleOf(round)?.qualification ?? 0) : 0,
			});
		});
	};

	const winning = (code: string): Item[] => {
		const first = codes.find((one) => one.code === code)?.round ?? 0;
		return predictions.flatMap(({ realMatch: match, realTeam: team, type }) => {
			if (type !== "outcome" || !team || match?.playOffStage !== code)
				return [];
			const winner = match.winner === team;
			return decide({
				team,
				winner,
				determined: match.isEnded || out.has(team),
				match,
				points: winner ? (ruleOf(first)?.winner ?? 0) : 0,
			});
		});
	};

	const foretold = new Set(
		predictions.flatMap(({ round, type }) =>
			type === "qualification" && round ? round : [],
		),
	);
	// A stage over several rounds stands once, with the round that the entry's forecasts name.
	const names = [...new Set(codes.map(({ code }) => code))];
	const qualified = names.map((name) => {
		const round = codes.find(
			(one) => one.code === name && foretold.has(one.round),
		)?.round;
		return { name, predictions: round ? reaching(round) : [] };
	});
	const winners = names
		.toReversed()
		.map((name) => ({ name: `${name}_winner`, predictions: winning(name) }))
		.filter((stage) => stage.predictions.length > 0);
	return [...qualified, ...winners];
}
