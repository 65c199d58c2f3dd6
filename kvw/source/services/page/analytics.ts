import { upperFirst } from "../../lib/util";
import { config } from "../config";
import emitter from "../emitter";
import { signedIn } from "../network/login-token";
import { fromSegment } from "../network/request";

type Fields = object;

declare global {
	/** The tracker's command function; missing where people block it. */
	var ga: ((command: string, ...values: unknown[]) => void) | undefined;
}

const trackingId = config.googleAnalytics;
const attributes = ["ga-category", "ga-action", "ga-label", "ga-value"];
let isCreated = false;

function sendEvent(fields: Fields): void {
	if (Object.keys(fields).length > 0) analytics("send", "event", fields);
}

function reportClick({ element }: BusMessages["button:clicked"][0]): void {
	const present = attributes.filter((name) => element.hasAttribute(name));
	sendEvent(
		Object.fromEntries(
			present.map((name) => [
				`event${upperFirst(name.slice("ga-".length))}`,
				element.getAttribute(name),
			]),
		),
	);
}

function create(): void {
	const user = signedIn();
	globalThis.ga?.("create", trackingId, user ? { userId: user.id } : {});
	emitter.on("button:clicked", reportClick);
	emitter.on("ga-request:initialized", (fields = {}) => sendEvent(fields));
}

/** Sends a command to the analytics tracker; does nothing when the configuration names none. */
export default function analytics(command: string, ...values: unknown[]): void {
	if (!trackingId) return;
	if (!isCreated) {
		isCreated = true;
		create();
	}
	globalThis.ga?.(command, ...values);
}

// A shared address names a public tournament by its number, a private one by an invitation token.
const isSecret = (name: string, value: string) =>
	/token|email/i.test(name) || (name === "share" && !/^\d+$/.test(value));

/**
 * A path as it may be reported: the names of its route's parameters stand in place of tokens, e-mail
 * addresses and line-ups.
 */
export function publicPath(
	pathname: string,
	params: Record<string, string>,
): string {
	const secrets = Object.entries(params).filter(([name, value]) =>
		isSecret(name, value),
	);
	return pathname
		.split("/")
		.map((text) => {
			const secret = secrets.find(([, value]) => value === fromSegment(text));
			return secret ? `:${secret[0]}` : text;
		})
		.join("/");
}
