/*
 * Feeds small made-up modules to the checks of the map and compares the faults that come back.
 * link turns texts, keyed by path, into the module map that the checks read, so none of them has
 * to exist on disk. The paths count as much as the texts: folder, floor and element are worked out
 * from them.
 */
import { expect, test } from "vitest";
import { blockFaults } from "./blocks.mjs";
import { featureFaults } from "./features.mjs";
import { floorFaults } from "./floors.mjs";
import { folderFaults } from "./folders.mjs";
import { link } from "./modules.mjs";
import { tagFaults } from "./tags.mjs";

/**
 * The decorator has to begin a line, or tagFaults does not see the class. With Team this defines
 * the tag kv-team.
 */
const element = (name: string) => `@Component("kv")\nexport class ${name} {}`;

test.each([
	["the app", `import { config } from "../../../client/config";`],
	["the type of an element", `import type { Button } from "../atoms/button";`],
	["a service that needs an element", `import icon from "../services/icons";`],
	["a dialog", `import { modal } from "../services/overlays/modal";`],
	["an element, later", `const load = () => import("../atoms/button");`],
])("a record may not import %s", (_what, code) => {
	const modules = link({
		"kvw/source/models/team.ts": code,
		"kvw/source/atoms/button.ts": "",
		"kvw/source/services/icons.ts": `import "../atoms/button";`,
		"kvw/source/services/overlays/modal.ts": "",
		"client/config.ts": "",
	});
	// The app breaks only the folder rule, the others only the floor rule. A service like icons.ts
	// has no floor, so the check goes on through it to button.ts, on floor 3 above the models' 1.
	expect([...folderFaults(modules), ...floorFaults(modules)]).toHaveLength(1);
});

test("everything may be imported from below, and a dialog from every element", () => {
	// frame.ts passes although dates.ts names a model, since type imports are not followed through
	// a service. modal.ts counts as an atom, and the check stops there without looking at its
	// import of an organism.
	const modules = link({
		"kvw/source/lib/vnode.ts": "",
		"kvw/source/models/team.ts": `import "../lib/vnode"; // import "../atoms/tip"`,
		"kvw/source/services/texts/dates.ts": `import type { Team } from "../models/team";`,
		"kvw/source/lib/frame.ts": `import dates from "../services/texts/dates";`,
		"kvw/source/services/overlays/modal.ts": `import "../organisms/builder";`,
		"kvw/source/atoms/tip.ts": `import { modal } from "../services/overlays/modal";`,
		"kvw/source/organisms/builder.ts": `import "../atoms/tip";`,
		"client/main.ts": `import "../kvw/source/organisms/builder";`,
	});
	expect([...folderFaults(modules), ...floorFaults(modules)]).toEqual([]);
});

test.each([
	["imported by its element", `import "../button";`, "", true],
	["imported on the way", `import "../menu";`, "", true],
	["loaded later", `const load = () => import("../button");`, "", true],
	[
		"known as a type only",
		`import type { Button } from "../button";`,
		"",
		false,
	],
	["imported by an element elsewhere", "", `import "./button";`, false],
])("a tag that is %s", (_how, own, elsewhere, isThere) => {
	// foot.ts draws the button but imports nothing. template.ts and team.ts lead to it from the
	// same element folder, so their imports count for it; other.ts lies outside that folder.
	const modules = link({
		"kvw/source/atoms/button.ts": element("Button"),
		"kvw/source/atoms/menu.ts": `import "./button";`,
		"kvw/source/atoms/other.ts": elsewhere,
		"kvw/source/atoms/team/team.ts": `import "./template";\n${own}\n${element("Team")}`,
		"kvw/source/atoms/team/template.ts": `import "./parts/foot";
			export default () => $("kv-row", {}, []);`,
		"kvw/source/atoms/team/parts/foot.ts": `$("kv-button", {}, []);`,
	});
	const faults = tagFaults(modules);
	expect(faults).toHaveLength(isThere ? 0 : 1);
	if (!isThere)
		expect(faults[0]).toContain(`team/team.ts: import "../button";`);
});

test("a tag that nobody defines is refused", () => {
	const modules = link({
		"kvw/source/atoms/menu.ts": `${element("Menu")}\n$("kv-buton", {}, []);`,
	});
	expect(tagFaults(modules)).toEqual([expect.stringContaining("<kv-buton>")]);
});

test.each([
	`import { lockScroll } from "../services/overlays/scroll-lock";`,
	`import { ROUTER } from "../services/router";\nROUTER.layer?.(() => {});`,
])("only openLayer covers the page: %s", (code) => {
	const paths = [
		"kvw/source/services/overlays/layer.ts",
		"kvw/source/atoms/menu.ts",
	];
	const modules = link({
		...Object.fromEntries(paths.map((path) => [path, code])),
		"kvw/source/services/overlays/scroll-lock.ts": "",
	});
	// In the second case both modules contain ROUTER.layer, but layer.ts is among its listed
	// users.
	expect(blockFaults(modules)).toEqual([
		expect.stringContaining("kvw/source/atoms/menu.ts uses"),
	]);
});

test("an element stands in exactly one feature, which says whether a page shows it", () => {
	const modules = link({
		"client/main.ts": `import "./pages/terms/terms.page";\nimport "../kvw/source/molecules/share/share";`,
		"client/pages/terms/terms.page.ts": `const load = () => import("../../../kvw/source/molecules/rules/rules");`,
		"client/pages/about/about.page.ts": "",
		"kvw/source/molecules/rules/rules.ts": "",
		"kvw/source/molecules/prizes/index.ts": "",
		"kvw/source/molecules/share/share.ts": "",
		"kvw/source/molecules/stages/stages.ts": "",
		"kvw/source/molecules/filter/filter.ts": "",
	});
	// about.page stands in a chapter that is not read, so it counts as missing. rules is loaded
	// through the import() in terms.page.ts, and filter gives no fault because nothing loads it.
	const map = `## Features

- Texts: \`terms.page\` \`rules\` \`stages\`
- \`rules\` \`gone\`
- On no page: \`filter\` \`share\`

## Decisions

- \`about.page\``;
	expect(featureFaults(modules, map)).toEqual([
		expect.stringContaining("prizes/ has no prizes.ts"),
		expect.stringContaining("add `about.page`"),
		expect.stringContaining("add `prizes`"),
		expect.stringContaining("`rules` stands twice"),
		expect.stringContaining("`gone` under"),
		expect.stringContaining("`share` is used by now"),
		expect.stringContaining("`stages` is on no page"),
	]);
});
