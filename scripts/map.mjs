// Holds the code against ARCHITECTURE.md: who may import whom, and where each element belongs.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { blockFaults } from "./map/blocks.mjs";
import { featureFaults } from "./map/features.mjs";
import { floorFaults } from "./map/floors.mjs";
import { FOLDERS, folderFaults } from "./map/folders.mjs";
import { readModules } from "./map/modules.mjs";
import { tagFaults } from "./map/tags.mjs";
import { root } from "./settings.mjs";

/**
 * The folder rules have no line for kit, so folderFaults does not check what it imports, but
 * blockFaults and tagFaults still look at its modules.
 */
const modules = readModules([...FOLDERS, "kit"]);
const map = readFileSync(join(root, "ARCHITECTURE.md"), "utf8");
const faults = [
	...folderFaults(modules),
	...floorFaults(modules),
	...blockFaults(modules),
	...tagFaults(modules),
	...featureFaults(modules, map),
];
console.log(faults.join("\n") || "The code fits its map.");
// Unlike process.exit, setting the code lets pending output be written before Node ends.
process.exitCode = faults.length ? 1 : 0;
