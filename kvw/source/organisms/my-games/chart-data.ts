import { whole } from "../../models/rounding";
import type { EntryFigures } from "../../services/histories/entries";
import dates from "../../services/texts/dates";

/** The share of the entries that won something, and the rest. */
export const chartItmData = (
	{ itm }: Pick<EntryFigures, "itm">,
	colors: string[],
) => ({
	labels: ["ITM"],
	datasets: [{ data: [itm * 100, 100 - itm * 100], backgroundColor: colors }],
});

/** What came back of each day's stakes, in per cent. Nothing can come back where nothing was staked. */
export function chartRoiData({ rois }: Pick<EntryFigures, "rois">) {
	const days = rois.filter(({ sum }) => sum > 0);
	return {
		labels: days.map(({ day }) => dates(day).format("MMDD")),
		datasets: [
			{
				data: days.map(({ payout, sum }) =>
					whole(((payout - sum) / sum) * 100),
				),
			},
		],
	};
}
