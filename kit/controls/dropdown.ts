/*
 * Shows drop-downs with two kinds of content made from the same five statuses: buttons for a menu,
 * and toggles for a filter that stays open while several are ticked.
 */
import "../../kvw/source/atoms/dropdown/dropdown";
import "../../kvw/source/atoms/toggle/toggle";
import type { Control } from "../control";

const statuses = [
	"Open",
	"Playing",
	"Waiting for confirmation",
	"Ended",
	"Cancelled",
];

/**
 * Index 0 is falsy, so "Open" alone is marked as the current one; the others get an empty string
 * in its place.
 */
const menu = statuses
	.map(
		(status, index) =>
			`<button type="button" ${index ? "" : `aria-current="true"`}>${status}</button>`,
	)
	.join("");

const filter = statuses
	.map((status) => `<kv-toggle value="${status}">${status}</kv-toggle>`)
	.join("");

export default {
	title: "Drop-down",
	examples: {
		Menus: `<kv-dropdown label="Status">${menu}</kv-dropdown>
			<kv-dropdown primary label="Status">${menu}</kv-dropdown>
			<kv-dropdown class="filter-dropdown" label="Status">${menu}</kv-dropdown>`,
		"A long label": `<kv-dropdown class="filter-dropdown" style="width:160px" label="Waiting for confirmation by the league">${menu}</kv-dropdown>`,
		"Filter that stays open": `<kv-dropdown keep-open class="filter-dropdown" hint="Which tournaments?"><b slot="header">Statuses</b>${filter}</kv-dropdown>`,
	},
} satisfies Control;
