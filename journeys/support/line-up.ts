import type { Page } from "@playwright/test";
import { Token } from "../../kvw/source/lib/token";

/** The token of the team builder's line-up, which stands last in the address. */
export const lineUpToken = (page: Page): string =>
	decodeURIComponent(new URL(page.url()).pathname.split("/").at(-1) ?? "");

/** The line-up that the team builder shows. Players placed by the quiz or by auto-fill are negative. */
export const lineUpOf = (page: Page) => Token.decode(lineUpToken(page));
