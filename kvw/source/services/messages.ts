/*
 * Declares, as types alone, which messages pass between the page's modules, from the socket server
 * and between open tabs, and what each carries. The bus and socket maps give each name a tuple of
 * values: an empty tuple means that the message goes out bare, as `adopt` does with
 * "token:adopted", and an optional element may be left off. The tab map gives a single value per
 * channel instead. Nothing here exists at run time, so what arrives over the socket isn't checked
 * against these shapes.
 */
import type { Answer } from "../lib/model";
import type { Book } from "../models/book";
import type { FantasyTeam } from "../models/fantasy-team";
import type { RealMatch } from "../models/real-match";
import type { RealPlayerMatchStat } from "../models/real-player-match-stat";
import type { Season } from "../models/season";
import type { AccountVerification } from "../models/tillora/account-verification";
import type { User } from "../models/tillora/user";
import type { Tournament } from "../models/tournament";
import type { Translation } from "../models/translation";
import type { BookKind } from "./bookmaking/lines";
import type { MatchUpdate } from "./live/live-updates";

/** A link or button, as far as analytics reads it. */
type ClickedElement = Pick<Element, "getAttribute" | "hasAttribute">;

/** A payment as far as the bus tells of it. */
interface Payment {
	/**
	 * A payment may come without its request, so readers have to allow for that. Where there is
	 * one, it has an `id`, but not necessarily a `flow`.
	 */
	transactionRequest?: { id: number; flow?: string };
}

/** The message that money has moved, and the number that makes it differ from the last one. */
interface Updated {
	updated: number;
}

/**
 * The imports make this file a module, so without `declare global` the interfaces would be local
 * to it. Declared here, they are known everywhere without an import, and merge with any global
 * interface of the same name.
 */
declare global {
	/** What goes over the page's bus, each message with its values. */
	interface BusMessages {
		"account-balance": [balance?: number];
		"account:transaction": [answer: object];
		"analytics:clicked": [{ element: Element }];
		"answers:forgotten": [];
		"back-to-short-view": [{ season?: Season | undefined }];
		"book:removed": [{ book: Book }];
		"book:save-converted-book": [{ book: Book }];
		"books:again": [];
		"books:change-order": [{ order: BookKind }];
		"books:loaded": [];
		"books:refused": [];
		"button:clicked": [{ element: ClickedElement }];
		"created:bet-slip": [];
		"error:transaction-request": [];
		"failed:related-tournaments": [{ error: unknown }];
		"financial:deposit": [];
		"ga-request:initialized": [fields?: object];
		iScrollReady: [];
		"loading:loaded": [{ loaded: true }];
		"match:again": [match: RealMatch | undefined];
		"navigation:disable": [];
		"navigation:enable": [];
		"not-saved-book": [{ book: Book }];
		"notifications:count": [{ count: number }];
		"odd-exchange:created": [];
		"participated:tournament": [answer?: Answer];
		"payment:sent": [];
		"pickem:addPlayer": [{ player?: RealPlayerMatchStat | undefined }];
		"pickem:clearDuels": [];
		"pickem:saveTournament": [
			{ playerRows: readonly (readonly RealPlayerMatchStat[])[] },
		];
		"route:changed": [
			request: {
				path: string;
				/**
				 * The three flags are optional: a listener has to treat a missing one like false,
				 * and must not compare it with `false` to find out.
				 */
				samePage?: boolean;
				isReturn?: boolean;
				isReplacing?: boolean;
			},
		];
		"saved:tournament": [
			{ tournament: Tournament; token?: string | undefined },
		];
		scrollToTop: [reason?: string];
		"show:transactions": [];
		"slip:enter": [];
		"socket:left": [{ at: number }];
		"socket:reload": [reason?: { timeout: true }];
		"socket:return": [];
		sportMyGamesChanged: [sport: string];
		"success:transaction-request": [payment: Payment | "nothing"];
		"team:created": [{ fantasyTeam?: FantasyTeam | undefined }];
		"team:new": [{ share: string | undefined }];
		"token:adopted": [];
		"token:dropped": [];
		"user:account": [reason?: { tournament: Tournament }];
		"user:balance": [{ user?: User | undefined }];
		"user:login": [{ user: object }];
		"user:logout": [];
		"user:register": [{ user: object }];
		"user:status": [status?: "empty"];
		"walkthrough:run": [];
		"walkthrough:start": [];
		"walkthrough:stop": [];
	}

	/** What the socket server tells. */
	interface SocketMessages {
		"accounts:my": [news: object];
		/**
		 * `object` promises no fields at all: a listener has to narrow the value before it reads
		 * anything from it.
		 */
		chatMessage: [news: object];
		"exchange:reload": [];
		"fantasy:disqualified": [entry: Answer];
		"fantasy:live": [update: Answer];
		"fantasy:participate": [entry: Answer];
		"matches:counts": [{ counts?: unknown }];
		"matches:live": [update: MatchUpdate];
		"notifications:count": [{ count?: number }];
		"notifications:item": [news: object];
		"tournament-canceled": [];
		/**
		 * `Pick` ties these four fields to the model: if one is renamed there, this line stops
		 * compiling.
		 */
		translation: [
			{ translation: Pick<Translation, "id" | "locale" | "key" | "value"> },
		];
		"translations:imported": [{ count: number }];
		"verifications:status": [
			{ user: Pick<AccountVerification, "id" | "status" | "reason"> },
		];
	}

	/** What the open tabs of the site tell each other, by channel. */
	interface TabMessages {
		"balance:updated": Updated;
		"edit-team": { token: string | undefined; team: number | undefined };
		/**
		 * This channel and the next two carry a bare number, whereas the balance channels wrap
		 * theirs in an object as `updated`. A listener can't be moved from one kind to the other
		 * unchanged.
		 */
		emailConfirmed: number;
		login: number;
		logout: number;
		"social:callback": object;
		"update:balance": Updated;
	}
}
