/*
 * Checks the colour contrast of the kit's controls under a second brand, one test per control.
 */
import { beforeAll, test } from "vitest";
import { expectAccessible } from "../kvw/source/lib/testing";
import brisvel from "../kvw/source/look/brisvel.css?inline";
import { controls } from "./control";
import { showExamples, useEnglish } from "./testing";

beforeAll(async () => {
	await useEnglish();
	// An `?inline` import is only text, so it takes effect once it stands in a style element.
	const style = document.createElement("style");
	style.textContent = brisvel;
	document.head.append(style);
});

// A brand is the same in other colours.
test.each([...controls])("%s can be read in another brand", async (_, load) => {
	await expectAccessible(await showExamples(await load()), ["color-contrast"]);
});
