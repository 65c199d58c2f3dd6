import { inTime, isUnanswered } from "../network/request";

/**
 * Why a module, or what it needs, can't be had:
 *
 * - "unanswered": there is no connection;
 * - "new_version": it has gone with a new version of the site, whose own modules come with a reload;
 * - "missing": the site is there and the same. Some browsers ask for a module only once, so a reload
 *   may help here, too;
 * - "overdue": the site is there, but the file doesn't come. Asking again waits for the same answer, so
 *   the way on is a reload;
 * - "unknown": all else.
 */
export type Obstacle =
	"unanswered" | "new_version" | "missing" | "overdue" | "unknown";

class Overdue extends Error {
	override name = "Overdue";
}

const isTimeout = (error: unknown) =>
	error instanceof DOMException && error.name === "TimeoutError";

/** Loads a module, but waits no longer for it than people wait for an answer. */
export async function inGoodTime<Module>(
	load: () => Promise<Module>,
): Promise<Module> {
	try {
		return await inTime(() => load());
	} catch (error) {
		throw isTimeout(error) ? new Overdue() : error;
	}
}

/** The name of the entry script, which is another one in each version. */
const version = (page: Document) =>
	page.querySelector("script[data-white-label]")?.getAttribute("src");

/**
 * Finds out why a module could not be loaded. Browsers report a missing file and a missing connection
 * alike, so this asks the site for the page that we came with.
 */
export async function obstacleOf(failure: unknown): Promise<Obstacle> {
	if (isUnanswered(failure)) return "unanswered";
	const isOverdue = failure instanceof Overdue;
	if (!isOverdue && !(failure instanceof TypeError)) return "unknown";
	try {
		const answer = await inTime((ask) =>
			// A path alone may read as another host: "//example.com".
			ask(location.href.replace(/[?#].*/, ""), {
				headers: { Accept: "text/html" },
				cache: "no-store",
			}),
		);
		if (!answer.ok) return "unknown";
		const text = await answer.text();
		const present = version(new DOMParser().parseFromString(text, "text/html"));
		if (present === version(document)) return isOverdue ? "overdue" : "missing";
		// Without our script it is somebody else's page, such as a hotel's log-in.
		return present ? "new_version" : "unanswered";
	} catch {
		return "unanswered";
	}
}

/** The text that tells people of it. */
export const obstacleKey = (obstacle: Obstacle): string =>
	`failure.${["missing", "overdue"].includes(obstacle) ? "unknown" : obstacle}`;
