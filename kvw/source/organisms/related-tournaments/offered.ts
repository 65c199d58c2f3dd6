/*
 * Builds the name cell that dialogs with offers share: flag, name, an icon if the tournament has a
 * user, and labels. A press is handed to the dialog as an event, so the cell needs no state of its
 * own.
 */
import "../../atoms/icons/icons";
import "../../molecules/tournament-flag/tournament-flag";
import "../../molecules/tournament-labels/tournament-labels";
import type { ComponentElement } from "../../lib/component";
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import type { Translate } from "../../services/texts/translation";

/** The cell of a tournament that is offered in a dialog: its press opens the preview. */
export const offered = (
	offer: ComponentElement & {
		/**
		 * Asking for just the texts and this one event lets different components pass themselves
		 * in.
		 */
		t: Translate;
		fires: { "preview:tournament": { tournament: Tournament | undefined } };
	},
	tournament: Tournament | undefined,
): VNode => {
	// Without a tournament the cell is still built, with no name and no icon.
	const { name, user } = tournament ?? {};
	return $(
		"kv-col",
		{
			class: "name hide-label",
			role: "rowheader",
			header: offer.t("name"),
			title: name,
			"(click)": () => offer.emit("preview:tournament", { tournament }),
		},
		[
			$("kv-tournament-flag", { tournament }),
			$("span", { class: "headline" }, [
				name,
				user &&
					$("kv-icon", {
						name: "ui--personal_solid_circle",
						title: user.displayName,
					}),
			]),
			$("kv-tournament-labels", { tournament }),
		],
	);
};
