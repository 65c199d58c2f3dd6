import { beforeAll, expect, test } from "vitest";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../kvw/source/lib/testing";
import brisvel from "../kvw/source/look/brisvel.css?inline";
import "./kit.css";
import { controls, show } from "./control";

/** The English texts of the local services, by namespace. */
const texts = Object.fromEntries(
	Object.entries(
		import.meta.glob("../sandbox/texts/en/*.json", {
			eager: true,
			import: "default",
		}),
	).map(([path, table]) => [path.replace(/.*\/|\.json$/g, ""), table]),
);

beforeAll(() => useTexts(texts));

const brands = { kelvane: "", brisvel };

test.each([...controls])("%s is accessible in each brand", async (_, load) => {
	const control = await load();
	for (const css of Object.values(brands)) {
		const box = await place(`<div><style>${css}</style></div>`);
		box.append(...show(control));
		await frames(4);
		expect(box.querySelector(".example")?.clientHeight).toBeGreaterThan(0);
		await expectAccessible(box);
		box.remove();
	}
});
