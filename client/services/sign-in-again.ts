import {
	type Unrecognized,
	whenUnrecognized,
} from "../../kvw/source/services/network/request";
import { A_WHILE, notify } from "../../kvw/source/services/overlays/notify";
import { translate } from "../../kvw/source/services/texts/translation";
import {
	current,
	formerUser,
	hasLostSession,
	isJustRenewed,
	isOfSession,
	isRenewed,
	noteUnknown,
	notSent,
	renewHere,
} from "./auth.service";
import { decline, hasDeclined } from "./declined";

/** One log-in serves all who wait for it. */
let returning: Promise<boolean> | undefined;

async function comeBack(): Promise<boolean> {
	const { email = "" } = current() ?? formerUser() ?? {};
	await renewHere();
	if (current()) return true;
	const { default: logIn } = await import("./login.service");
	return logIn({ email, hint: "session_ended" }).then(() => true, decline);
}

/**
 * Whether somebody waits for the answer, rather than the page by itself. Guests may look at what there is for
 * them, unless the page still shows what was theirs.
 */
const isWanted = ({ isWrite, token }: Unrecognized): boolean =>
	isWrite ||
	Boolean(
		(token || formerUser()) &&
			!hasDeclined() &&
			navigator.userActivation?.isActive,
	);

/**
 * The server may end a session, or not know of its renewal yet, in the middle of anything. Then people sign
 * in where they are, above what they have typed, and it goes on as it was sent.
 */
async function signInAgain(request: Unrecognized): Promise<boolean | Response> {
	const { address, token } = request;
	if (isOfSession(address)) return false;
	if (token) noteUnknown();
	const isAsked = isWanted(request);
	if (token && (await isRenewed(token))) return true;
	if (!isAsked) return false;
	if (token && isJustRenewed(token))
		return notSent("New tokens are refused, too");
	returning ??= comeBack().finally(() => {
		returning = undefined;
	});
	return returning.catch(notSent);
}

whenUnrecognized(signInAgain);

/** Tells whoever finds himself in the lobby as a guest. */
async function tellOfEnd(): Promise<void> {
	if (!hasLostSession() || current()) return;
	const text = await translate("login.session_ended");
	notify(text, { level: "warning", timeout: A_WHILE });
}

tellOfEnd().catch(console.warn);
