import { ComponentElement } from "../../lib/component";
import type { Season } from "../../models/season";
import type { User } from "../../models/user";
import type { WhiteLabel } from "../../models/white-label";
import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";
import type { Translate } from "../../services/texts/translation";
import type { Draft, JackpotPrize } from "./draft";

export type UserCreatedType = "headToHead" | "draftAndGo";

/** What all parts of the form read: its attributes, what it has loaded, and what it makes. */
export abstract class Form extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare priceContext: string | undefined;
	declare preventSubmit: boolean;
	declare financial: string | undefined;
	declare previewPayouts: boolean;
	declare headToHead: boolean;
	declare minBuyIn: number | undefined;
	declare maxBuyIn: number | undefined;
	declare predictions: boolean;
	declare guessScore: boolean;
	declare pickem: boolean;
	declare sport: string | undefined;
	declare type: string | undefined;

	tournament: Draft | undefined;
	user: User | undefined;
	whiteLabel: WhiteLabel | undefined;
	userCreatedType: UserCreatedType | undefined;

	prizeType: "money" | "prizes" = "money";
	/** The line that is being prepared. */
	jackpotDefaultPrize: JackpotPrize = { count: 1, percentage: 100 };
	jackpotPrizes: JackpotPrize[] = [{ count: 1, percentage: 100 }];

	get isAdmin(): boolean {
		return this.user?.isAdmin ?? false;
	}

	get isAffiliate(): boolean {
		return this.user?.isAffiliate ?? false;
	}

	/** The tournament's own rounds; none while the match picker isn't there. */
	abstract get selectedGameweeks(): readonly MatchGroup[];
}
