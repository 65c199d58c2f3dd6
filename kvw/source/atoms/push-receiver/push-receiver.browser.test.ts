import { beforeEach, expect, test, vi } from "vitest";
import { frames, place, useTexts } from "../../lib/testing";
import webSocket from "../../services/live/web-socket";
import { notify } from "../../services/overlays/notify";
import "./push-receiver";

vi.mock("../../services/overlays/notify", () => ({ notify: vi.fn() }));
vi.mock("../../services/live/web-socket", () => ({
	default: { on: vi.fn(), off: vi.fn() },
}));

const toasts = vi.mocked(notify).mock.calls;
const push = (data: unknown) =>
	navigator.serviceWorker.dispatchEvent(new MessageEvent("message", { data }));
const receive = (notification: object) => {
	const [, listener] = vi.mocked(webSocket.on).mock.lastCall ?? [];
	(listener as (data: object) => void)({ notification });
};

beforeEach(async () => {
	toasts.length = 0;
	await useTexts({
		notifications: { victory: { title: "<b>Won</b>", body: "By {name}" } },
	});
	await place("<kv-push-receiver></kv-push-receiver>");
});

test("messages of the service worker are shown as text on two lines", async () => {
	push({ title: "1 < 2", body: "<img src=x>" });
	push({ title: "no body" });
	push(null);
	const options = { level: "success", timeout: undefined, markup: true };
	expect(toasts).toEqual([["1 &lt; 2<br />&lt;img src=x&gt;", options]]);
	document.querySelector("kv-push-receiver")?.remove();
	push({ title: "a", body: "b" });
	expect(toasts).toHaveLength(1);
	const [, listener] = vi.mocked(webSocket.on).mock.lastCall ?? [];
	expect(webSocket.off).toHaveBeenCalledWith("notifications:item", listener);
});

test("notifications are shown in the user's language, custom ones as they came", async () => {
	await frames();
	receive({ id: 1, kind: "victory", name: "R&B" });
	receive({ id: 2, kind: "custom", details: { title: "<i>", body: "x" } });
	expect(toasts).toEqual([
		[
			"<b>Won</b><br />By R&amp;B",
			{ level: "success", timeout: 5000, markup: true },
		],
		[
			"&lt;i&gt;<br />x",
			{ level: "success", timeout: undefined, markup: true },
		],
	]);
});
