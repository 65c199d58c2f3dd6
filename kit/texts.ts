import { useTexts } from "../kvw/source/lib/testing/texts";

const files = import.meta.glob<object>("../sandbox/texts/en/*.json", {
	eager: true,
	import: "default",
});

/** The English texts of the local services, by namespace. */
export const showTexts = () =>
	useTexts(
		Object.fromEntries(
			Object.entries(files).map(([path, texts]) => [
				path.replace(/.*\/|\.json$/g, ""),
				texts,
			]),
		),
	);
