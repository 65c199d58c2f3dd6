/*
 * Shows the controls with which people choose among given values: selects, switches, toggles,
 * radio groups and sliders. Most are plain markup; the radio group is built in code because its
 * fields and labels are lists, handed over as properties.
 */
import "../../kvw/source/atoms/radio-collection/radio-collection";
import "../../kvw/source/atoms/select/select";
import "../../kvw/source/atoms/slider/slider";
import "../../kvw/source/atoms/switch/switch";
import "../../kvw/source/atoms/toggle-collection/toggle-collection";
import { e } from "../../kvw/source/lib/e";
import type { Control } from "../control";

/**
 * The position becomes the option's value, so value="1" below stands for the Coromandel league and
 * value="2" for the Euro Cup. Reordering the names moves both.
 */
const seasons = ["All leagues", "Coromandel Premier League 2027", "Euro Cup"]
	.map((name, index) => `<option value="${index}">${name}</option>`)
	.join("");

export default {
	title: "Select, switch, toggle and slider",
	examples: {
		Selects: `<kv-select placeholder="Choose a league">${seasons}</kv-select>
			<kv-select value="1" style="width:200px">${seasons}</kv-select>
			<kv-select value="2" disabled>${seasons}</kv-select>`,
		Switches: `<kv-switch left="List" right="Field"></kv-switch>
			<kv-switch value="1" left="Off" right="On"></kv-switch>
			<kv-switch aria-label="Two steps"></kv-switch> <kv-switch value="1" aria-label="Two steps"></kv-switch>`,
		Toggles: `<kv-toggle>Remember me</kv-toggle> <kv-toggle checked>My players</kv-toggle>
			<kv-toggle type="radio">Bank transfer</kv-toggle> <kv-toggle type="radio" checked>Card</kv-toggle>
			<kv-toggle darken checked>On a light panel</kv-toggle>
			<kv-toggle disabled>Off</kv-toggle> <kv-toggle checked disabled>Locked</kv-toggle>
			<kv-toggle radio-text checked>All</kv-toggle><kv-toggle radio-text>Free</kv-toggle>`,
		"One to a line": `<kv-toggle-collection><kv-toggle checked>Goalkeepers</kv-toggle><kv-toggle divided>Defenders</kv-toggle></kv-toggle-collection>`,
		"A radio group": () => {
			const group = e("kv-radio-collection", { selected: "paid" });
			// The group is returned first and gets its options 100 ms later, so "paid" is selected
			// before a field of that name exists. Fields and labels belong together by position:
			// "paid" is third, as is "With a buy-in".
			setTimeout(
				() =>
					Object.assign(group, {
						fields: ["all", "free", "paid"],
						labels: ["All", "Free to enter", "With a buy-in"],
					}),
				100,
			);
			return group;
		},
		"A range": `<kv-slider min="0" max="15" step="0.5" aria-label="Price"></kv-slider>`,
		"One value": `<kv-slider single min="2" max="5000" aria-label="Entries"></kv-slider>`,
	},
} satisfies Control;
