import type { ComponentElement } from "../../kvw/source/lib/component";
import { onRecordsChanged } from "../../kvw/source/lib/model/changes";
import type {
	Tournament,
	TournamentType,
} from "../../kvw/source/models/tournament";
import { entryLink } from "../../kvw/source/services/tournaments/tournament-links";
import urlRouter from "./url-router";

interface EntryPage extends ComponentElement {
	readonly tournament: Tournament | undefined;
}

/**
 * While a page is there on which games of some kinds are entered, leads on whoever has come to it with
 * one of another kind. Which kind that is may come with the first answer.
 */
export function leadToEntry(
	page: EntryPage,
	...kinds: readonly TournamentType[]
): void {
	const leadOn = () => {
		const { tournament } = page;
		if (tournament?.type && !kinds.includes(tournament.type))
			urlRouter.replace(entryLink(tournament));
	};
	page.whileAttached(
		onRecordsChanged((records) => {
			if (page.tournament && records.has(page.tournament)) leadOn();
		}),
	);
	leadOn();
}
