import { expect, test } from "./support/journey";
import { bareKeys } from "./support/texts";

/** What the entry module publishes for scripts outside the bundle. */
interface Widgets {
	models: Record<
		string,
		{ load(action: string, query: object): Promise<object> }
	>;
}

test("a visitor reads a page, and what the services send and refuse arrives", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	const anna = await signIn("anna@example.com");
	await page.goto("/about");
	await expect(
		page.getByRole("heading", { name: "Sport is better with a team" }),
	).toBeVisible();
	await page.getByRole("button", { name: "Founders" }).click();
	await expect(
		page.getByRole("heading", { name: "Mira Solberg" }),
	).toBeVisible();

	await expect.poll(control.rooms).toHaveProperty(`user ${anna.id}`);
	const notification = {
		id: 9001,
		kind: "custom",
		details: { title: "Kick-off", body: "Your round has begun." },
	};
	await control.event(
		"notifications:item",
		{ notification, count: 1 },
		{ user: anna.id },
	);
	await expect(page.getByRole("status")).toContainText("Your round has begun.");

	const ask = () =>
		page.evaluate(async () => {
			const { kvWidgets } = globalThis as unknown as { kvWidgets: Widgets };
			const start = performance.now();
			const answer = await kvWidgets.models.User?.load("@me", {
				$reload: true,
			}).catch((error) => error);
			return {
				keys: Object.keys(answer ?? {}),
				error: answer?.error,
				time: performance.now() - start,
			};
		});
	const call = { method: "GET", path: "/game/users/@me" };
	await control.next({ ...call, status: 503, body: "server.busy" });
	expectFailure("GET /game/users/@me 503");
	expect((await ask()).error).toBe("server.busy");
	await control.next({ ...call, delay: 400 });
	const late = await ask();
	expect(late.time).toBeGreaterThan(400);
	expect(late.keys).toContain("user");
});

test("the phone page opens with hash-bang addresses and hides deposits", async ({
	page,
}) => {
	await page.goto("/phone.html#!/about");
	await expect(
		page.getByRole("heading", { name: "Sport is better with a team" }),
	).toBeVisible();
	expect(
		await page.evaluate(() => {
			const { config } = globalThis as unknown as {
				config: { isMoney: boolean; isDepositCashoutDisabled(): boolean };
			};
			return [config.isMoney, config.isDepositCashoutDisabled()];
		}),
	).toEqual([false, true]);
});

test("a bare translation key is noticed, behind shadow roots too", async ({
	page,
	expectFailure,
}) => {
	await page.goto("/about");
	await page.evaluate(() => {
		const host = document.body.appendChild(document.createElement("div"));
		host.attachShadow({ mode: "open" }).innerHTML = "<p>header.log_in</p>";
	});
	expect(await bareKeys(page)).toEqual(["header.log_in"]);
	expectFailure("no text: header.log_in");
});
