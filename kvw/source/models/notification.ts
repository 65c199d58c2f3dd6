import {
	Base,
	belongsTo,
	endpoint,
	getFrom,
	memoize,
	model,
	Resource,
} from "../lib/model";
import {
	authorization,
	readAnswer,
	request,
} from "../services/network/request";
import { ROUTER } from "../services/router";
import type { FantasyTeam } from "./fantasy-team";
import type { User } from "./user";

const routes: Record<string, string> = {
	manual_credit: "cashier",
	verification_unknown: "user-verification",
	verification_pending: "user-verification",
	verification_verified: "user-verification",
	verification_incorrect: "user-verification",
	tournament_ticket: "tournaments",
	tournament_victory: "fantasy-team",
};

/** A message to the user. */
@model()
@endpoint("notifications")
@belongsTo("user")
@getFrom("details", ["title", "body"])
export class Notification extends Resource {
	declare user: User | undefined;
	declare readonly title: string | undefined;
	declare readonly body: string | undefined;

	declare kind: string;
	/** Besides these, every value that the text of the kind names. */
	declare details:
		| ({ title?: string; body?: string; fantasyTeam?: object } & Record<
				string,
				unknown
		  >)
		| undefined;
	declare readAt: string | null | undefined;
	declare pinned: boolean | undefined;
	declare createdAt: string;

	/** Marks notifications as read or unread; gives the time that the server noted. */
	static async setRead(
		ids: readonly number[],
		read = true,
	): Promise<{ readAt?: string | null }> {
		const response = await request(
			`${Notification.root}/${Notification.path}/read`,
			{
				method: "PUT",
				mode: "cors",
				headers: {
					"Content-Type": "application/json",
					Authorization: authorization(),
				},
				body: JSON.stringify({ ids, read }),
			},
		);
		return readAnswer(response, { isWrite: true });
	}

	/** The entry that the message is about. */
	get fantasyTeam(): FantasyTeam | undefined {
		const data = this.details?.fantasyTeam;
		// Merged once: what the entry has learned since then stays.
		return memoize("fantasyTeam", this, [data], () =>
			data ? Base.models.FantasyTeam.create(data) : undefined,
		);
	}

	/** Its title and body are shown as they came, not translated. */
	get isCustom(): boolean {
		return this.kind === "custom";
	}

	/** Where a click leads. */
	get redirectUrl(): string | undefined {
		const route = routes[this.kind];
		if (!route) return undefined;
		if (route !== "fantasy-team") return ROUTER.link(route);
		const team = this.fantasyTeam;
		return ROUTER.link(route, {
			tournament: team?.tournamentId,
			fantasyTeam: team?.id,
		});
	}
}

declare global {
	interface GameRecords {
		Notification: Notification;
	}
	interface AnswerValues {
		/** Raw: the caller resolves them as `notifications`. */
		pinned: object[];
	}
}
