import "../../kvw/source/atoms/dropdown";
import "../../kvw/source/atoms/toggle";
import type { Control } from "../control";

const statuses = [
	"Open",
	"Playing",
	"Waiting for confirmation",
	"Ended",
	"Cancelled",
];

const menu = statuses
	.map(
		(status, index) =>
			`<button type="button" ${index ? "" : `aria-current="true"`}>${status}</button>`,
	)
	.join("");

const filter = statuses
	.map((status) => `<kv-toggle value="${status}">${status}</kv-toggle>`)
	.join("");

const room = (content: string) =>
	`<div style="min-height:300px">${content}</div>`;

export default {
	title: "Drop-down",
	examples: {
		Closed: `<kv-dropdown label="Status">${menu}</kv-dropdown>
			<kv-dropdown primary label="Status">${menu}</kv-dropdown>
			<kv-dropdown class="filter-dropdown" label="Status">${menu}</kv-dropdown>
			<kv-dropdown class="filter-dropdown" keep-open hint="Which tournaments?"><b slot="header">Statuses</b>${filter}</kv-dropdown>`,
		"A long label": `<kv-dropdown class="filter-dropdown" style="width:160px" label="Waiting for confirmation by the league">${menu}</kv-dropdown>`,
		Menu: room(
			`<kv-dropdown open class="filter-dropdown" label="Open">${menu}</kv-dropdown>`,
		),
		"Filter that stays open": room(
			`<kv-dropdown open keep-open class="filter-dropdown" label="Statuses">${filter}</kv-dropdown>`,
		),
	},
} satisfies Control;
