/*
 * Loads the controls one by one, shows their examples with English texts, and expects them to be
 * accessible and findKeys to find nothing.
 */
import { beforeAll, expect, test } from "vitest";
import { findKeys } from "../journeys/support/texts";
import { expectAccessible } from "../kvw/source/lib/testing";
import { controls } from "./control";
import { showExamples, useEnglish } from "./testing";

beforeAll(useEnglish);

test.each([...controls])(
	"%s is accessible, and has all its texts",
	async (_, load) => {
		await expectAccessible(await showExamples(await load()));
		expect(findKeys()).toEqual([]);
	},
);
