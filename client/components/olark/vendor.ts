/** The vendor's command function: it takes a command and its arguments. */
export interface ChatBox {
	(command: string, ...values: unknown[]): void;
	configure(key: string, value: unknown): void;
	extend(name: string, extension?: unknown): void;
	declare(name: string): void;
	identify(site: string): void;
	/** What the vendor's script reads when it arrives. */
	_?: {
		/** The calls so far, and when each was made. */
		s: unknown[][];
		t: number[];
		c: Record<string, unknown>;
		i?: string;
		l: string;
	};
}

declare global {
	var olark: ChatBox | undefined;
}

const SCRIPT = "static.olark.com/jsclient/loader.js";

/**
 * Loads the vendor's chat box. Its commands can be given at once: they are kept until the script
 * is there.
 */
export function loadChatBox(): ChatBox {
	if (globalThis.olark) return globalThis.olark;
	const kept = {
		s: [] as unknown[][],
		t: [Date.now()],
		c: {} as Record<string, unknown>,
		i: undefined as string | undefined,
		l: SCRIPT,
	};
	const command = (...call: unknown[]) => {
		kept.s.push(call);
		kept.t.push(Date.now());
	};
	const box: ChatBox = Object.assign(command, {
		_: kept,
		extend: (name: string, extension?: unknown) =>
			command("extend", name, extension),
		declare: (name: string) => command("declare", name),
		identify(site: string) {
			kept.i = site;
			command("identify", site);
		},
		configure(key: string, value: unknown) {
			command("configure", key, value);
			kept.c[key] = value;
		},
	});
	globalThis.olark = box;
	const script = document.createElement("script");
	script.async = true;
	script.src = `https://${SCRIPT}`;
	document.head.append(script);
	return box;
}
