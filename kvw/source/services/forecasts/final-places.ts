import type { ComponentElement } from "../../lib/component/element";
import type { Answer } from "../../lib/model";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { RealMatch } from "../../models/real-match";
import { soon } from "../live/soon";
import webSocket from "../live/web-socket";
import type { Task } from "../loading/task";

/** Milliseconds that the service has for counting, or for getting well, before it is asked once more. */
const FIRST_PAUSE = 15_000;

/** An element that shows somebody's forecast. */
interface Follower extends ComponentElement {
	team: FantasyTeam | undefined;
	readonly forecast: Pick<
		Task<Answer, "predictions", [team: FantasyTeam, $reload?: boolean]>,
		"answer" | "load" | "run"
	>;
}

const isOver = ({ status }: RealMatch) =>
	status === "confirmed" || status === "cancelled";

/** Whether all groups are over, and places that could earn something are unknown. */
function lacksPlaces(answer: Answer | undefined): boolean {
	const {
		cupResults = [],
		predictionRules = [],
		predictions = [],
	} = answer ?? {};
	if (!predictionRules.some(({ presence }) => presence)) return false;
	const inGroups = predictions.flatMap(({ realMatch }) =>
		realMatch?.groupStage ? realMatch : [],
	);
	if (!inGroups.length || !inGroups.every(isOver)) return false;
	const placed = new Set<unknown>(
		cupResults.map(({ realTeamId }) => realTeamId),
	);
	return predictions.some(
		({ realTeamId, type }) => type === "table" && !placed.has(realTeamId),
	);
}

/**
 * The final places of the groups. No live message brings them, only the forecast: it is asked for again
 * when the last of the groups' matches is confirmed. As long as they are missing then, the service hasn't
 * counted yet: it is asked ever less often. Nobody is told when that fails, for he misses nothing else.
 */
export class FinalPlaces {
	readonly #follower: Follower;
	#askSoon = () => {};
	/** A question waits for its moment, or for its answer. */
	#isAsked = false;
	#timer?: ReturnType<typeof setTimeout> | undefined;
	#pause = FIRST_PAUSE;
	#team: FantasyTeam | undefined;

	constructor(follower: Follower) {
		this.#follower = follower;
	}

	get #areMissing(): boolean {
		return lacksPlaces(this.#follower.forecast.answer);
	}

	attached(): void {
		this.#askSoon = soon(this.#follower, () => this.#ask());
		this.#follower
			.listen(webSocket, "matches:live", () => {
				if (this.#isAsked || !this.#areMissing) return;
				this.#isAsked = true;
				this.#askSoon();
			})
			.whileAttached(() => this.#rest());
	}

	#rest(): void {
		clearTimeout(this.#timer);
		this.#isAsked = false;
	}

	/** To be called with each answer, whoever has asked for it. */
	answered(): void {
		this.#rest();
		const { team } = this.#follower;
		if (team !== this.#team) this.#pause = FIRST_PAUSE;
		this.#team = team;
		if (!this.#areMissing || !this.#follower.isConnected) return;
		this.#isAsked = true;
		this.#timer = setTimeout(this.#askSoon, this.#pause);
		this.#pause *= 2;
	}

	async #ask(): Promise<void> {
		const { forecast, team } = this.#follower;
		if (!team || !this.#areMissing) {
			this.#rest();
			return;
		}
		const answer = await forecast.load(team, true).catch(console.warn);
		if (!this.#follower.isConnected || this.#follower.team !== team) return;
		if (answer?.predictions) await forecast.run(team);
		else this.answered();
	}
}
