import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import "../../models/match-collection";
import { Season } from "../../models/season";
import { User as Payer } from "../../models/tillora/user";
import type { Tournament } from "../../models/tournament";
import { TournamentTicket } from "../../models/tournament-ticket";
import { User } from "../../models/user";
import "../../molecules/seasons/seasons";
import emitter from "../../services/emitter";
import { typingEnds } from "../../services/histories/typing";
import { SmallTask, Task } from "../../services/loading/task";
import { complete } from "../../services/network/request";
import { serverWords } from "../../services/network/server-words";
import { keepPlace } from "../../services/overlays/focus";
import { notify } from "../../services/overlays/notify";
import { notifyRefusal } from "../../services/overlays/notify-refusal";
import { pay } from "../../services/payments/pay";
import dates from "../../services/texts/dates";
import { withCurrency } from "../../services/texts/money";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

const TOAST = 3000;
const DONE = 5000;
/** After the last key, before players are looked for. */
const PAUSE = 300;

/** How the players are chosen who get a ticket. */
export type Scope = "selected" | "deposits" | "campaign";

/** Somebody who gets a ticket, as the game or the wallet knows him. */
export type Recipient = User | Payer;

const lastMonth = dates().subtract(1, "month");

/**
 * Gives tickets: each pays its player one entry, into one tournament or into any with that buy-in.
 *
 * @attr {String} financial the currency shown with what a tournament costs
 * @fires created:tournament-ticket the players have their tickets
 */
@Component("kv")
@Template(template)
@Translation("create_ticket")
@Attribute("financial", String)
export class CreateTicket extends ComponentElement {
	declare t: Translate;
	declare financial: string | undefined;
	declare fires: { "created:tournament-ticket": null };

	readonly tournamentTicket = TournamentTicket.create();
	/** Those that tickets can be for. */
	tournaments: readonly Tournament[] = [];
	/** Who gets a ticket. */
	users: readonly Recipient[] = [];
	filters: {
		q: string;
		code: string;
		scope: Scope;
		from: Date | undefined;
		to: Date | undefined;
		min: number;
		max: number;
	} = {
		q: "",
		code: "",
		scope: "selected",
		from: lastMonth.startOf("month").toDate(),
		to: lastMonth.endOf("month").toDate(),
		min: 0,
		max: 100,
	};
	lists: { users: readonly User[]; affiliates: readonly User[] } = {
		users: [],
		affiliates: [],
	};
	/** The game's ids of the users that were offered, by those of the auth API. */
	uids: Record<string, number> = {};
	isSuperAdmin = false;
	/** What became of the latest attempt. */
	notice: string | undefined;

	readonly offer = new Task(
		this,
		() => TournamentTicket.load("new", { $reload: true }),
		"tournaments",
	).take(({ tournaments }) => {
		this.tournaments = tournaments;
	});

	readonly viewer = new Task(this, () => User.load("@me"), "user").take(
		({ user }) => {
			this.isSuperAdmin = user.isAdmin && Boolean(user.isSuperAdmin);
			if (user.isAdmin) this.affiliates.run();
		},
	);

	readonly affiliates = new SmallTask(
		this,
		() => User.load({ order: "name", role: ["affiliate"], limit: 100 }),
		"users",
	).take(({ users }) => {
		this.lists.affiliates = this.#noted(users);
	});

	readonly suggestions = new SmallTask(
		this,
		() => {
			const role = ["user", "tester"];
			const q = this.filters.q.trim();
			return User.load({ q, order: "name", role, limit: 10 });
		},
		"users",
	).take(({ users }) => {
		this.lists.users = this.#noted(users);
	});

	/** What the strip of seasons asks for, too: here it is told when that fails. */
	readonly seasons = new SmallTask(
		this,
		() => Season.load("@me"),
		"seasons",
	).take(() => this.shadowRoot?.querySelector("kv-seasons")?.load());

	#noted(users: readonly User[]): readonly User[] {
		for (const { id, uid } of users) this.uids[uid] = id;
		return users;
	}

	override attached() {
		for (const task of [this.offer, this.viewer, this.seasons]) task.run();
	}

	// --- the ticket --------------------------------------------------------------------------------

	/** The tournaments of the chosen season, or all. */
	get offered(): readonly Tournament[] {
		const { seasonId } = this.tournamentTicket;
		return seasonId
			? this.tournaments.filter(({ matchCollection }) =>
					matchCollection?.seasonIds?.includes(seasonId),
				)
			: this.tournaments;
	}

	get isValid(): boolean {
		const { buyIn, tournamentId } = this.tournamentTicket;
		return (buyIn > 0 || Boolean(tournamentId)) && this.users.length > 0;
	}

	labelOf({ cost, id, name }: Tournament): string {
		const { financial, t } = this;
		return `#${id} - ${name} ${financial ? withCurrency(t, cost, financial) : ""}`;
	}

	/** Changes fields of the ticket. */
	change(fields: Partial<TournamentTicket>) {
		Object.assign(this.tournamentTicket, fields);
		this.render();
	}

	chooseSeason({ id }: Season) {
		this.change({ seasonId: id > 0 ? id : undefined });
	}

	chooseTournament(value: string) {
		const chosen = this.tournaments.find(({ id }) => id === Number(value));
		if (chosen) this.change({ tournamentId: chosen.id, buyIn: chosen.buyIn });
	}

	// --- who gets it -------------------------------------------------------------------------------

	narrow(filters: Partial<CreateTicket["filters"]>) {
		this.filters = { ...this.filters, ...filters };
		this.render();
	}

	async searchUsers(q: string) {
		this.narrow({ q });
		if ((await typingEnds(this, PAUSE)) && this.filters.q.trim())
			this.suggestions.run();
	}

	/** Adds somebody who was suggested. */
	addUser(uid: string) {
		const id = this.uids[uid.trim()];
		const isThere = this.users.some((user) => String(user.uid) === uid.trim());
		if (id === undefined || isThere) return;
		this.users = [...this.users, User.instance(id)];
		this.narrow({ q: "" });
	}

	removeUser({ uid }: Recipient) {
		this.users = this.users.filter((user) => user.uid !== uid);
		keepPlace(this)();
	}

	loadCampaign() {
		const code = this.filters.code.trim();
		if (code) this.#loadUsers({ scope: "campaign", code }, `${code}: `);
	}

	loadDepositors() {
		this.#loadUsers({ ...this.filters, scope: "deposits" });
	}

	async #loadUsers(query: object, prefix = "") {
		try {
			const load = Payer.load("for_tickets", { ...query, $reload: true });
			const answer = await this.latest("recipients", load);
			// Nobody is asked on another page.
			if (!answer || !this.isConnected) return;
			const { users } = complete(answer, "users");
			if (!users.length || !confirm(`Do you want to ${users.length} users`))
				return;
			const uids = new Set(users.map(({ uid }) => String(uid)));
			const others = this.users.filter(({ uid }) => !uids.has(String(uid)));
			this.users = [...others, ...users];
			this.render();
		} catch (error) {
			const text = prefix + (await serverWords(error));
			notify(text, { level: "danger", timeout: TOAST, about: error });
		}
	}

	// --- the save ----------------------------------------------------------------------------------

	/** Sends the tickets. Without an answer all stays as it is: the next press sends the same again. */
	async save(): Promise<void> {
		const { t, tournamentTicket, users } = this;
		if (tournamentTicket.$isSubmitting) return;
		tournamentTicket.uids = users.map(({ uid }) => uid);
		const outcome = await pay(this, () => tournamentTicket.save(), {
			words: {
				unanswered: t("unanswered"),
				unknown: t("unknown"),
				either: t("either"),
				refused: () => "",
			},
		});
		if (outcome.is === "refused") notifyRefusal(outcome.failure);
		if (outcome.is === "done") {
			// Who was added meanwhile has none yet.
			this.users = this.users.filter((user) => !users.includes(user));
			notify(t("created"), { level: "success", timeout: DONE });
			emitter.emit("user:account");
			this.emit("created:tournament-ticket");
		}
		this.render();
	}
}

export default factory(CreateTicket);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-ticket": CreateTicket;
	}
}
