import {
	afterEach,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import type { Olark } from "./olark.component";
import "./olark.component";
import type { ChatBox } from "./vendor";

/** The vendor's box as we know it: it remembers commands and tells of events. */
function vendor() {
	const commands: string[] = [];
	const listeners = new Map<string, (details?: object) => void>();
	// A call with a function registers it, one without is a command. Each event keeps one
	// listener, so a later one replaces the earlier.
	const box = (command: string, listener?: (details?: object) => void) => {
		if (listener) listeners.set(command, listener);
		else commands.push(command);
	};
	const configure = vi.fn();
	const identify = vi.fn();
	globalThis.olark = Object.assign(box, {
		configure,
		identify,
	}) as unknown as ChatBox;
	return {
		commands,
		configure,
		identify,
		// An event nobody listens to is passed over without an error.
		tell: (event: string, details?: object) => listeners.get(event)?.(details),
	};
}

beforeEach(async () => {
	config.olark = "1234";
	await useTexts({
		olark: { welcome_title: "Chat", unavailable_title: "Away" },
	});
	// Only setTimeout is faked; animation frames go on, so drawing still happens.
	vi.useFakeTimers({ toFake: ["setTimeout"] });
});

afterEach(() => {
	vi.useRealTimers();
	globalThis.olark = undefined;
});

const placed = () => place<Olark>("<kv-olark></kv-olark>");
const tab = (chat: Olark) => chat.shadowRoot?.querySelector("button");

test("without a site there is nothing", async () => {
	config.olark = "";
	const chat = await placed();
	// Well beyond the 3000 ms after which the other tests expect the set-up.
	vi.advanceTimersByTime(5000);
	expect(chat.shadowRoot?.childElementCount).toBe(0);
	expect(globalThis.olark).toBeUndefined();
});

// The last path is refused for its middle part: "/participate/7/new", used below, is allowed.
test.each([
	"/reset/abc",
	"/signup/confirm/a@b.example/abc",
	"/participate/a.b.c/new",
])("at %s there is none, and the next page has it", async (path) => {
	const home = location.pathname + location.search;
	// Registered before the address changes, so it is put back even when the test fails.
	onTestFinished(() => history.replaceState(null, "", home));
	history.replaceState(null, "", path);
	const chat = await placed();
	vi.advanceTimersByTime(5000);
	expect(tab(chat)).toBeFalsy();
	expect(globalThis.olark).toBeUndefined();

	history.replaceState(null, "", "/participate/7/new");
	const { identify } = vendor();
	// Two page changes follow each other, yet the box must be set up once.
	emitter.emit("route:changed", { path: "/participate/7/new" });
	emitter.emit("route:changed", { path: "/about" });
	await frames();
	expect(tab(chat)).toBeTruthy();
	expect(identify).toHaveBeenCalledOnce();
});

test("the tab says who is there, and a click opens the box or puts it away", async () => {
	const chat = await placed();
	expect(tab(chat)?.textContent).toBe("...");
	tab(chat)?.click();
	// There is no box yet, so the click is remembered and carried out after the box is ready.
	expect(chat.isLazyShow).toBe(true);

	const { commands, configure, identify, tell } = vendor();
	vi.advanceTimersByTime(3000);
	expect(identify).toHaveBeenCalledExactlyOnceWith("1234");
	expect(configure).toHaveBeenCalledWith("locale.welcome_title", "Chat");
	tell("api.chat.onReady");
	vi.advanceTimersByTime(1000);
	expect(commands).toEqual(["api.box.expand"]);

	tell("api.chat.onOperatorsAway");
	await frames();
	expect(tab(chat)?.textContent).toBe("Away");
	// Empties the very array that the box writes to, so only later commands are compared.
	commands.length = 0;
	tab(chat)?.click();
	// The tab goes when the box says it is shown, not when the command is sent, so the test has to
	// tell it.
	tell("api.box.onShow");
	await frames();
	expect(tab(chat)).toBeNull();
	chat.toggleChat();
	tell("api.box.onHide");
	await frames();
	expect(tab(chat)).not.toBeNull();
	expect(commands).toEqual([
		"api.box.show",
		"api.box.expand",
		"api.box.shrink",
		"api.box.hide",
	]);
});

test("a conversation that is going on shows again", async () => {
	const { commands, tell } = vendor();
	const chat = await placed();
	vi.advanceTimersByTime(3000);
	tell("api.visitor.getDetails", { isConversing: true });
	// Available operators must not replace the status "chatting" that the running conversation has
	// set.
	tell("api.chat.onOperatorsAvailable");
	expect(commands).toContain("api.box.expand");
	expect(chat.status).toBe("chatting");
});
