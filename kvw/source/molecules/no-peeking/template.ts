/*
 * Draws one of two panels: a lock for a private tournament, or a notice that tells when the wait
 * is over.
 */
import { $, type Child } from "../../lib/template";
import { serverNow } from "../../services/network/server-time";
import dates from "../../services/texts/dates";
import type { NoPeeking } from "./no-peeking";
import css from "./style.css?inline";

const panel = (icon: string, heading: string, body?: string): Child =>
	$("div", { class: "panel" }, [
		$("kv-icon", { name: icon }),
		$("h3", { class: "title" }, [heading]),
		body && $("p", {}, [body]),
	]);

export default ({ forbiddenPrivate, isMultiGW, t, tournament }: NoPeeking) => {
	const start = tournament?.registrationTime;
	// Relative to the server's clock, so a wrong clock on the device doesn't shift it; two days
	// ahead reads "in 2 days" in English.
	const time = start?.locale(dates.locale()).from(serverNow());
	// Picks the texts, such as `no_peeking.header_multi`.
	const end = isMultiGW ? "_multi" : "";
	return [
		$("style", {}, [css]),
		forbiddenPrivate
			? panel("ui--lock", t("no_peeking.private_tournament"))
			: $("div", { class: ["box", tournament?.gameType] }, [
					panel(
						"ui--eye-off",
						t(`no_peeking.header${end}`),
						t(`no_peeking.body${end}`, { time }),
					),
				]),
	];
};
