import { clamp } from "../../lib/util";
import http from "../http";
import { localStore } from "../page/storage";

const AHEAD = "serverTimeAhead";
const SECOND = 1000;
const MINUTE = 60 * SECOND;

/** Milliseconds by which the server's clock is ahead of this device's. What is stored may be damaged. */
let ahead = Number(localStore.getItem(AHEAD)) || 0;
let asking: Promise<void> | undefined;

/**
 * The present moment by the server's clock, in milliseconds since 1970. Devices' clocks can be hours
 * off: whatever is compared with a time of the server's, or counts down to one, starts from here.
 */
export const serverNow = (): number => Date.now() + ahead;

/**
 * How long a timer that waits for a moment of the server's clock may run before it looks again. Timers stand
 * still while a device sleeps, and clocks are put right.
 */
export const nextLook = (moment: number): number =>
	clamp(moment - serverNow(), SECOND, MINUTE);

/**
 * Learns from a time that the server has just told. It was read from the server's clock at some
 * moment since `askedAt` (of this device), and cut down to the given precision. A difference that
 * fits this stays: the answer's way through the network is no reason to put the clock right.
 */
export function learnServerTime(
	time: number,
	askedAt: number,
	precision = 0,
): void {
	const least = time - Date.now();
	const most = time + precision - askedAt;
	const nearest = Math.max(least, Math.min(ahead, most));
	if (nearest === ahead || Number.isNaN(nearest)) return;
	ahead = nearest;
	localStore.setItem(AHEAD, String(ahead));
}

/** A time of the server; one without a zone is in UTC. */
const read = (time: string): number =>
	Date.parse(/(Z|[+-]\d\d:?\d\d)$/i.test(time) ? time : `${time}Z`);

async function ask(): Promise<void> {
	const askedAt = Date.now();
	const { time } = await http.get<{ time: string }>("/ping");
	learnServerTime(read(time), askedAt);
}

/** Asks the server for its time. Without an answer it stays as it is known. */
export function askServerTime(): Promise<void> {
	asking ??= ask().finally(() => {
		asking = undefined;
	});
	return asking;
}
