import type { CreateTournament } from "../../../kvw/source/organisms/create-tournament/create-tournament";
import type { StoredForm } from "../../../kvw/source/organisms/create-tournament/restore";
import { tabStore } from "../../../kvw/source/services/page/storage";
import { type Kind, kindOf } from "./kinds";

const KEY = "saved";

/**
 * Keeps a form for the next tournament that is like it, for as long as the tab is open and its user signed
 * in.
 */
export function keep(form: CreateTournament): void {
	const { picker, priceContext, season, tournament } = form;
	const customGws = picker?.customGws;
	const kept = { priceContext, tournament, customGws, season: season?.id };
	tabStore.setItem(KEY, JSON.stringify(kept));
}

export const forget = (): void => tabStore.removeItem(KEY);

/** The last form, if it was one for the same kind. */
export function kept(kind: Kind): StoredForm | undefined {
	try {
		const form = JSON.parse(tabStore.getItem(KEY) ?? "");
		return kindOf(form.tournament) === kind ? form : undefined;
	} catch {
		return undefined;
	}
}
