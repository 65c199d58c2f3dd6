import type { Page } from "@playwright/test";

/**
 * Hears what another tab says on a channel from now on: `const message = await hear(page, "logout")`,
 * and later `await message()` for the first one.
 */
export async function hear(
	page: Page,
	channel: string,
): Promise<() => Promise<unknown>> {
	const ear = await page.evaluateHandle(
		(name) => ({
			message: new Promise<unknown>((resolve) =>
				addEventListener("storage", ({ key, newValue }) => {
					if (key === name && newValue) resolve(JSON.parse(newValue));
				}),
			),
		}),
		`cross:tab!${channel}`,
	);
	return () => ear.evaluate(({ message }) => message);
}
