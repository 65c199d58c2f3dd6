/*
 * Shows the accordion closed and open, with the same header and body in both. The bare imports run
 * the modules of the atoms that the markup uses by tag.
 */
import "../../kvw/source/atoms/accordion/accordion";
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/icons/icons";
import type { Control } from "../control";

/**
 * The `slot` attribute sends this to the accordion's header; `rules` has none and is plain
 * content.
 */
const header = (text: string) =>
	`<div slot="header" style="display:flex;align-items:center;justify-content:space-between;min-height:var(--row-height)">
		<b>${text}</b><kv-icon name="ui--expand"></kv-icon>
	</div>`;

const rules = `<p style="margin:0 0 var(--space-3)">The best 15 % of the entries share the prizes. Equal points share the money of their places.</p>
	<kv-button bordered>All rules</kv-button>`;

export default {
	title: "Accordion",
	examples: {
		Closed: `<kv-accordion>${header("Prizes")}${rules}</kv-accordion>`,
		"Open, with something below": `<kv-accordion open>${header("Prizes")}${rules}</kv-accordion><hr>The next thing`,
	},
} satisfies Control;
