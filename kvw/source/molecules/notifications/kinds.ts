/**
 * Maps a notification's kind to its icon and, for some kinds, a small sign on top. The list looks
 * kinds up with optional chaining, so a kind that has no entry gives undefined instead of an
 * error, and no sign is drawn.
 */
interface Look {
	icon: string;
	/** A small sign on the icon. */
	status?: string;
}

/**
 * Verification kinds share one icon, so only the sign can tell them apart.
 */
const verification = (status: string): Look => ({ icon: "ui--user2", status });

/** How each kind of notification looks. */
export const kinds: Readonly<Record<string, Look>> = {
	tournament_victory: { icon: "ui--cup2", status: "ui--tick_2" },
	tournament_ticket: { icon: "ui--ticket3" },
	verification_unknown: verification("ui--status_in_process"),
	verification_pending: verification("ui--status_in_process"),
	verification_corrected: verification("ui--status_corrected"),
	verification_incorrect: verification("ui--status_incorrect"),
	verification_verified: verification("ui--status_corrected"),
	verification_in_process: verification("ui--status_in_process"),
	verification_in_progress: verification("ui--status_incorrect"),
	user_request: { icon: "ui--user2", status: "ui--bolt" },
	manual_credit: { icon: "ui--credit", status: "ui--status_corrected" },
	custom: { icon: "ui--letter" },
};
