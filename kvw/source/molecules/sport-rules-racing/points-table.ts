/*
 * Builds a captioned table from rows of a label and its points, shared by the racing and the
 * ranges templates. The caller supplies the translated texts and the function that picks a points
 * cell's class.
 */
import { $, type Child } from "../../lib/template";

interface PointsTable {
	class: string;
	title: string;
	headings: [what: string, points: string];
	/**
	 * Undefined points are shown as 0.
	 */
	rows: [what: Child, points: number | undefined][];
	/**
	 * Called on the object of remaining options, so a method handed over here must not rely on its
	 * own `this`.
	 */
	status(value: number): string;
}

/** A small table: what earns points, and how many. */
export const pointsTable = ({ title, headings, rows, ...table }: PointsTable) =>
	$("table", { class: ["table", table.class] }, [
		$("caption", {}, [title]),
		$("thead", {}, [
			$(
				"tr",
				{},
				headings.map((heading) => $("th", { scope: "col" }, [heading])),
			),
		]),
		$(
			"tbody",
			{},
			rows.map(([what, points = 0]) =>
				$("tr", {}, [
					$("td", {}, [what]),
					$("td", { class: table.status(points) }, [points]),
				]),
			),
		),
	]);
