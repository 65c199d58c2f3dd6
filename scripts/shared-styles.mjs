import { posix } from "node:path";

/** @import { Plugin } from "vite" */

/** A sheet of the look, as the style sheets of elements begin with it. */
const SHARED = /^@import "([^"]+\/look\/[\w-]+\.css)";\n?/gm;

// A checkout may lie in a folder of that name, too.
const ELEMENT = {
	id: { include: /\.css\?inline$/, exclude: /\/kvw\/source\/look\// },
};

/**
 * Nearly every element's style sheet begins with the same sheets of the look. The built site holds
 * each of these once, and puts the others together from them.
 *
 * @returns {Plugin[]}
 */
export const sharedStyles = () => {
	/** The sheets that each style sheet begins with. @type {Map<string, string[]>} */
	const beginnings = new Map();

	return [
		{
			name: "shared-styles:take-out",
			apply: "build",
			enforce: "pre",
			transform: {
				filter: ELEMENT,
				handler(code, id) {
					const sheets = [...code.matchAll(SHARED)].map(([, address = ""]) =>
						posix.join(posix.dirname(id), address),
					);
					beginnings.set(id, sheets);
					return { code: code.replace(SHARED, ""), map: null };
				},
			},
		},
		{
			name: "shared-styles:put-together",
			apply: "build",
			enforce: "post",
			transform: {
				filter: ELEMENT,
				handler(code, id) {
					const sheets = beginnings.get(id) ?? [];
					const imports = sheets.map(
						(sheet, index) =>
							`import sheet${index} from ${JSON.stringify(`${sheet}?inline`)};`,
					);
					const start = sheets.map((_sheet, index) => `sheet${index} + `);
					return {
						code: `${imports.join("")}${code.replace("export default ", `$&${start.join("")}`)}`,
						map: null,
					};
				},
			},
		},
	];
};
