/*
 * Checks in a browser which words a failure is told in, how a toast is spoken, and when it goes by
 * itself. The texts are set up once for all tests. Toasts are appended to the one document body,
 * so each test removes those it leaves there.
 */
import { beforeAll, expect, test } from "vitest";
import { useTexts } from "../../lib/testing";
import http from "../http";
import { openLayer } from "./layer";
import { notify, notifyFailure } from "./notify";

beforeAll(() =>
	useTexts({
		failure: { unknown: "Something went wrong." },
		user: {
			not_allowed: "That is not yours to do.",
			too_many: "There is room for {limit}.",
		},
	}),
);

// A key without a text comes back from `translate` unchanged, which `failureText` takes as the
// sign to use "failure.unknown". The `details` fill the gaps of a text: a limit of 2 goes into
// {limit}.
test.each([
	[{ error: "user.not_allowed" }, "That is not yours to do."],
	[{ message: "user.too_many", details: { limit: 2 } }, "There is room for 2."],
	[{ error: "user.no_text_for_this" }, "Something went wrong."],
	[new Error("500 (Internal Server Error)"), "Something went wrong."],
	[undefined, "Something went wrong."],
])("the failure %j is told in words", async (error, text) => {
	const toast = await notifyFailure(error);
	expect(toast.textContent).toBe(text);
	toast.remove();
});

test.each([
	["success", "polite"],
	["danger", "assertive"],
])(
	"a toast of the level %s is said once, by what a dialog leaves in reach",
	async (level, voice) => {
		const dialog = document.body.appendChild(document.createElement("div"));
		const close = openLayer(dialog);
		const toast = notify(`It is ${level}.`, { level });
		// `announce` fills its region only after 100 ms, hence the polling. A text said twice
		// would stand there doubled and fail the exact comparison.
		await expect
			.poll(() => document.querySelector(`[aria-live=${voice}]`)?.textContent)
			.toBe(`It is ${level}.`);
		// A role such as "alert" would make the toast speak a second time, beside the region. An
		// inert region would be silent while the layer is open.
		expect([toast.role, document.querySelector("[inert][aria-live]")]).toEqual([
			null,
			null,
		]);
		for (const one of [toast, dialog]) one.remove();
		close();
	},
);

test("what people read of a failure goes when they try the same again", async () => {
	const send = (path: string) => http.patch(`http://localhost:1${path}`, {});
	const toast = await send("/password").catch(notifyFailure);
	const other = await send("/profile").catch(notifyFailure);
	const isShown = () =>
		[toast, other].map((one) => (one as HTMLElement).isConnected);
	expect(isShown()).toEqual([true, true]);
	// Not awaited yet: the toast has to go when the request starts, not when it ends. The one for
	// the other path stays.
	const again = send("/password");
	expect(isShown()).toEqual([false, true]);
	await again.catch(() => {});
	(other as HTMLElement).remove();
});
