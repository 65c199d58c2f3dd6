/*
 * Shows tabs, a table, pagination, a ribbon, a menu entry and share buttons. The examples are
 * strings, ready at import; only the table is put together from data, the rest is written out. The
 * two paginations differ in their bounds: 100 entries at 15 a page fill seven pages, and 40 fill
 * three.
 */
import "../../kvw/source/atoms/pagination/pagination";
import "../../kvw/source/atoms/ribbon/ribbon";
import "../../kvw/source/atoms/social-share/social-share";
import "../../kvw/source/atoms/sub-navigation/sub-navigation";
import "../../kvw/source/atoms/table/table";
import "../../kvw/source/atoms/tabs/tabs";
import type { Control } from "../control";

/**
 * Cells stand in the order of `titles`, which are matched to them by index; a new column needs a
 * change in both.
 */
const rows = [
	["1", "Anna's Eleven", "412.5", "₹ 1,850"],
	["2", "Monsoon Rovers of the Western Ghats", "398", "₹ 925"],
	["3", "Late Swing", "377.5", "₹ 460"],
];
/**
 * Used twice, for the header and for the `header` attribute of each cell.
 */
const titles = ["Rank", "Team", "Points", "Prize"];

/**
 * Each cell repeats its column's title, so a value can still be named when the table is stacked:
 * the third cell of the second row becomes a `kv-col` with the header "Points" and the text 398.
 * The `join("")` calls are needed because an array in a template would bring commas along.
 */
const table = `<kv-table>
	<header>${titles.map((title) => `<kv-col>${title}</kv-col>`).join("")}</header>
	${rows
		.map(
			(cells) =>
				`<kv-row>${cells.map((cell, index) => `<kv-col header="${titles[index]}">${cell}</kv-col>`).join("")}</kv-row>`,
		)
		.join("")}</kv-table>`;

export default {
	title: "Tabs, tables, pages and menus",
	examples: {
		Tabs: `<kv-tabs bottom-bordered><kv-tab active>Overview</kv-tab><kv-tab>Fixtures</kv-tab><kv-tab>Entries</kv-tab><kv-tab class="disabled">Prizes</kv-tab></kv-tabs>`,
		"Rounded tabs": `<kv-tabs><kv-tab rounded active>Score</kv-tab><kv-tab rounded>Round</kv-tab></kv-tabs>`,
		"Tabs that lead somewhere": `<kv-tabs><kv-tab href="#one" active>Deposit</kv-tab><kv-tab href="#two">Withdraw</kv-tab></kv-tabs>`,
		"A table, stacked on phones": table,
		Pages: `<kv-pagination current="2" size="15" total="100"></kv-pagination>
			<kv-pagination current="0" size="15" total="40" hide-bounds border="top"></kv-pagination>`,
		"A ribbon": `<div class="card" style="position:relative;overflow:hidden;padding:24px 48px"><kv-ribbon>Pinned</kv-ribbon>Sunday Special</div>`,
		"A menu entry": `<kv-sub-navigation open><span slot="header">Account</span><div style="background:var(--surface-raised);box-shadow:var(--shadow-menu);padding:16px">Profile<br>Cashier</div></kv-sub-navigation><div style="height:70px"></div>`,
		"Share buttons": `<kv-social-share share_url="https://example.org/?a=1&b=2" share_text="Join me"></kv-social-share>`,
	},
} satisfies Control;
