import type { Dayjs } from "dayjs";
import type { Odds } from "../../models/odds";

export interface PastPrice {
	odds: number;
	time: Dayjs | undefined;
}

/** The prices that somebody has bet at, since the first such bet, and the present one; the oldest first. */
export function priceHistory({ bets, odds, updatedAt }: Odds): PastPrice[] {
	const since = new Map<number, Dayjs | undefined>();
	for (const { createdAt, lockedOdds } of bets)
		if (!since.has(Number(lockedOdds)))
			since.set(Number(lockedOdds), createdAt);
	if (!since.has(odds)) since.set(odds, updatedAt);
	return [...since]
		.map(([price, time]) => ({ odds: price, time }))
		.sort((a, b) => Number(a.time ?? 0) - Number(b.time ?? 0));
}
