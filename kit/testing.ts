import { expect } from "vitest";
import { frames, place, useTexts } from "../kvw/source/lib/testing";
import { type Control, show } from "./control";
import "./kit.css";

/** The English texts of the local services, by namespace. */
const texts = Object.fromEntries(
	Object.entries(
		import.meta.glob("../sandbox/texts/en/*.json", {
			eager: true,
			import: "default",
		}),
	).map(([path, table]) => [path.replace(/.*\/|\.json$/g, ""), table]),
);

export const useEnglish = () => useTexts(texts);

/** Shows a control's examples as the kit's page does. */
export async function showExamples(control: Control): Promise<Element> {
	const box = await place("<div></div>");
	box.append(...show(control));
	await frames(4);
	expect(box.querySelector(".example")?.clientHeight).toBeGreaterThan(0);
	return box;
}
