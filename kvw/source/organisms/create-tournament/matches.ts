/*
 * Draws the part of the form where the season and its matches are chosen. The pickers report back
 * through events, which the form handles or which set its price context. For forecasts a table of
 * points per round follows, whose cells write straight into the form's predictionRows.
 */
import { $, type Child } from "../../lib/template";
import type { Season } from "../../models/season";
import type { CreateTournament } from "./create-tournament";
import { hasWrongPoints, type PredictionRow, points } from "./prediction-rows";

const seasons = (form: CreateTournament, season: Season): Child =>
	$("kv-seasons", {
		season,
		sport: form.sport,
		accessible: !form.isAdmin,
		context: form.predictions ? undefined : form.priceContext,
		disableShortcuts: true,
		"(seasonChanged)": (event) => form.chooseSeason(event.season),
	});

/** What forecasts are worth in each round. */
const pointsTable = ({ predictionRows, t }: CreateTournament): Child => {
	// The column names come from the same list as the head of the table, so cells and headings
	// stay in line.
	const cell = (row: PredictionRow, name: (typeof points)[number]) => {
		// An emptied cell counts as 0 and isn't marked; "-2" is. The id that a marked cell points
		// to belongs to the sentence below the table.
		const isLoss = Number(row[name]) < 0;
		return $("td", { key: name }, [
			$("kv-form-control", {
				type: "number",
				min: 0,
				error: isLoss,
				"aria-describedby": isLoss ? "points-limit" : undefined,
				"aria-label": `${t("predictions.round", { round: row.round })}: ${t(`predictions.${name}`)}`,
				"[value]": row[name],
				"(valueChanged)": ({ value }) => {
					// Kept as text, which is why the sign is tested through Number.
					row[name] = String(value);
				},
			}),
		]);
	};
	return [
		$("table", { class: "points" }, [
			$("thead", {}, [
				$("tr", {}, [
					$("td"),
					points.map((name) =>
						$("th", { key: name, scope: "col" }, [t(`predictions.${name}`)]),
					),
				]),
			]),
			$(
				"tbody",
				{},
				predictionRows.map((row, place) =>
					$("tr", { key: place }, [
						$("th", { scope: "row" }, [
							t("predictions.round", { round: row.round }),
						]),
						points.map((name) => cell(row, name)),
					]),
				),
			),
		]),
		predictionRows.some(hasWrongPoints) &&
			$("p", { id: "points-limit", class: "wrong" }, [
				t("least", { least: 0 }),
			]),
	];
};

/**
 * What is played. Those who make a pick'em choose players, and have the matches with them; all others
 * share matches out among the tournament's own gameweeks.
 */
export function matches(form: CreateTournament, season: Season): Child {
	const { headToHead, pickemTab, predictions, priceContext } = form;
	// Returns early, so a pick'em form gets neither the season choice nor the fixture picker nor
	// the points table.
	if (form.pickem)
		return $("kv-edit-pickem", { season, "pickem-type": pickemTab });
	return [
		form.seasons.length > 1 && seasons(form, season),
		$("kv-edit-fixtures", {
			season,
			"price-context": priceContext,
			"single-only": headToHead,
			"ignore-context": predictions,
			"is-admin": form.isAdmin,
			"(change:matches)": (event) => form.onMatchesChange(event),
			"(change:price-context)": (event) => {
				// The form owns the price context: it goes back down to the picker, and missingIn
				// asks for several rounds when it is "season".
				form.priceContext = event.priceContext;
			},
		}),
		predictions &&
			form.isGameweekSelected(form.selectedGameweeks) &&
			pointsTable(form),
	];
}
