import "../../kvw/source/atoms/tabs/tabs";
import { $, type Child } from "../../kvw/source/lib/template";
import "../../kvw/source/organisms/transactions-admin-financial/transactions-admin-financial";
import "../../kvw/source/organisms/transactions-gaming/transactions-gaming";
import emitter from "../../kvw/source/services/emitter";
import type { Translate } from "../../kvw/source/services/texts/translation";
import { showPool } from "./show-pool";

interface Choice {
	/** The auth id of the user whose money it is. */
	id: number | string;
	/** Which of the two lists; any other name shows neither. */
	shown: string | undefined;
	show: (movements: "financial" | "gaming") => void;
	/** The route to which the names in the first list lead. */
	context?: string;
}

/** What has moved somebody's money, as the back office shows it: payments, or games. */
export const movements = (
	{ t }: { t: Translate },
	{ context, id, show, shown }: Choice,
): Child[] => [
	$(
		"kv-tabs",
		{ "bottom-bordered": true },
		(["financial", "gaming"] as const).map((name) =>
			$(
				"kv-tab",
				{
					key: name,
					active: name === shown,
					"(click)": () => show(name),
				},
				[t(name)],
			),
		),
	),
	shown === "financial" &&
		$("kv-transactions-admin-financial", {
			"user-id": id,
			context,
			// The socket tells administrators nothing of other people's money.
			"(transactions:change)": () => emitter.emit("user:account"),
		}),
	shown === "gaming" &&
		$("kv-transactions-gaming", {
			"user-id": id,
			"(show:pool)": ({ bet }) => showPool(bet, t("betslip", { ...bet.pool })),
		}),
];
