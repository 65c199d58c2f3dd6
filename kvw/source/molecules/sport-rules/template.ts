/*
 * Renders the sheet of one sport: a dialog heading above a body that depends on the kind of sport.
 * Racing sports get the racing element, sports without variants one general list, and the others a
 * section for each variant. Without a sport only the styles are rendered.
 */
import { $ } from "../../lib/template";
import { dialogCross } from "../../services/overlays/dialog-cross";
import type { SportRules } from "./sport-rules";
import css from "./style.css?inline";

const header = ({ sport, t }: SportRules) =>
	$("header", { class: "dialog-head" }, [
		$("kv-icon", { class: "sport", name: `sports--original-${sport}` }),
		$("h2", { class: "title" }, [t(`${sport}.title`)]),
		dialogCross(t),
	]);

function body(sheet: SportRules) {
	const { hasRanges, isRacing, matchCollection, sport, variants } = sheet;
	// Comes first, so a racing sport never reaches the variants; its element places the general
	// rules itself.
	if (isRacing) return $("kv-sport-rules-racing", { sport });
	if (!variants.length)
		return $("kv-sport-rules-general", { sport, matchCollection });
	// Ranges appear only within a variant's section, since a sport without variants has already
	// returned.
	return variants.map((variant) =>
		$("section", {}, [
			$("kv-sport-rules-general", { sport, matchCollection, variant }),
			hasRanges && $("kv-sport-rules-ranges", { sport, variant }),
		]),
	);
}

export default (sheet: SportRules) => [
	$("style", {}, [css]),
	sheet.sport && [header(sheet), $("div", { class: "body" }, [body(sheet)])],
];
