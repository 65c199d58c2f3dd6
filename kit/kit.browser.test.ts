import { beforeAll, test } from "vitest";
import { expectAccessible } from "../kvw/source/lib/testing";
import { controls } from "./control";
import { showExamples, useEnglish } from "./testing";

beforeAll(useEnglish);

test.each([...controls])("%s is accessible", async (_, load) => {
	await expectAccessible(await showExamples(await load()));
});
