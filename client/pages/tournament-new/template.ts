/*
 * Builds what the pages for new tournaments draw around the form. The page's kind becomes the
 * form's attributes, and the form's events go back to the page's methods, so no state is held
 * here. `keepingLayout` adds the button that restores a kept form.
 */
import { $, type Child } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { heading } from "../../services/heading";
import type { CreationPage, Saved } from "./creation-page";
import type { KeepingPage } from "./keeping-page";
import { kinds } from "./kinds";
import css from "./style.css?inline";

interface Options {
	sport?: string | undefined;
	/**
	 * Drawn between heading and form; undefined where no form of this kind is kept.
	 */
	above?: Child;
	saved?: (saved: Saved) => unknown;
}

/** A page around the form. `route` names it, as in the header. */
export const layout = (
	page: CreationPage,
	route: string,
	{ above, saved, sport }: Options = {},
) => [
	$("style", {}, [css]),
	heading(page, page.t(`@header.routes.${route}`), { isHidden: true }),
	above,
	$("kv-create-tournament", {
		...kinds[page.kind],
		sport,
		financial: config.currency,
		"prevent-submit": !page.user,
		"(attempt:submit)": (event) => page.loginAndSubmit(event),
		"(saved:tournament)": saved,
		"(tournament:submiterror)": (event) => page.offerDeposit(event),
	}),
];

/** The same where operators can have their last form back. */
export const keepingLayout = (
	page: KeepingPage,
	route: string,
	sport?: string,
) =>
	layout(page, route, {
		sport,
		// `finish` may wait for the invitation to be dismissed before it leads on.
		saved: (event) => page.finish(event),
		above:
			page.saved &&
			$("kv-button", { bordered: true, "(click)": () => page.loadSaved() }, [
				page.t("load_tournament"),
			]),
	});
