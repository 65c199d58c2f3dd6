import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "@playwright/test";

const folder = join(process.env.JOURNEYS_FOLDER ?? "", "site/build");

/** A sheet of the calendar's library. Ours gives its buttons what is missing. */
const foreign = "touch-action:manipulation;cursor:pointer;user-select:none";

/** What Safari 16 reads only with its prefix, and nesting, which it doesn't read at all. */
const unread = [
	/(?<!-webkit-user-select:[\w-]+;)(?<![\w-])user-select:/g,
	/(?<!-webkit-hyphens:[\w-]+;)(?<![\w-])hyphens:/g,
	/(?<![\w-])backdrop-filter:/g,
	/[{;}]& [\w.:#[]/g,
];

test("Safari 16 understands all style sheets of the built site", () => {
	const files = readdirSync(folder)
		.filter((name) => /\.(css|js)$/.test(name))
		.map((name) => {
			const text = readFileSync(join(folder, name), "utf8");
			return [name, text.replaceAll(foreign, "")] as const;
		});
	expect(files.join()).toContain("-webkit-user-select:none;user-select:none");
	const found = files.flatMap(([name, text]) =>
		unread.flatMap((pattern) =>
			[...text.matchAll(pattern)].map(
				({ index }) => `${name}: ${text.slice(index - 60, index + 40)}`,
			),
		),
	);
	expect(found).toEqual([]);
});
