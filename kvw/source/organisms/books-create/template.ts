/*
 * Draws the editor of statements with a price field slotted in for each, and a footer with the
 * fault and the save button. A change in the editor goes to `setGroup`, which renders this again.
 */
import { $ } from "../../lib/template";
import { faultLine, priceField } from "../../services/bookmaking/fields";
import type { BooksCreate } from "./books-create";
import css from "./style.css?inline";

export default (form: BooksCreate) => {
	const { assertions, isSaving, sport, t } = form;
	return [
		$("style", {}, [css]),
		$(
			"kv-assertions-create",
			{ sport, "(groupChanged)": (event) => form.setGroup(event) },
			[
				assertions.map((assertion) => {
					// The odds are made at the first drawing and found again at later ones, so a
					// typed price outlives a redraw.
					const odds = form.oddsFor(assertion);
					const { id } = assertion;
					return $("div", { key: id, slot: `assertion${id}` }, [
						priceField(t("odds"), odds),
					]);
				}),
				faultLine(form.fault, { slot: "footer" }),
				$(
					"kv-button",
					{
						key: "save",
						slot: "footer",
						success: true,
						disabled: isSaving,
						"(click)": () => form.save(),
					},
					[t("save")],
				),
			],
		),
	];
};
