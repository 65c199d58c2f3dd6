/*
 * Draws the drop-down from its present state: a header whose click toggles it, and a panel with a
 * heading, the slotted content and, with keepOpen, a button that closes it. It holds no state
 * itself; clicks call the component, which draws again. The component finds the header, the panel
 * and its inner box by their classes, and its own button as the first one in the tree, so names
 * and order matter.
 */
import { $ } from "../../lib/template";
import type { Dropdown } from "./dropdown";
import css from "./style.css?inline";

export default (dropdown: Dropdown) => {
	// As long as room is undefined, no height is handed to the style sheet.
	const { isLayer, label, open, room } = dropdown;
	const direction = {
		upwards: dropdown.opensUpwards,
		leftwards: dropdown.opensLeftwards,
	};
	// An empty hint falls back to the general words, too.
	const heading = dropdown.hint || dropdown.t("select");
	return [
		$("style", {}, [css]),
		$("div", { class: ["dropdown", { open }, direction] }, [
			$("div", { class: "selected", "(click)": () => dropdown.toggle() }, [
				// The header may hold anything, so it can't be a button itself.
				!dropdown.field &&
					$("button", {
						class: "visually-hidden",
						type: "button",
						"aria-expanded": String(open),
						"aria-labelledby":
							dropdown.hint && !label ? "heading label" : "label",
					}),
				$("div", { id: "label", class: "label" }, [
					label ?? $("slot", { name: "header" }),
				]),
				$("kv-icon", { name: "ui--chevron" }),
			]),
			$("div", { class: "list", popover: "manual" }, [
				$(
					"div",
					{
						class: "inner",
						role: isLayer ? "dialog" : "group",
						tabindex: -1,
						"aria-label": heading,
					},
					[
						$("header", { class: "heading" }, [
							$("span", { id: "heading" }, [heading]),
							$(
								"button",
								{
									class: "plain",
									type: "button",
									"aria-label": dropdown.t("close"),
									"(click)": () => dropdown.close(),
								},
								[$("kv-icon", { name: "ui--cross" })],
							),
						]),
						$(
							"div",
							{
								class: "dropdwon-content",
								style: { "--_room": room && `${room}px` },
							},
							[$("slot")],
						),
						dropdown.keepOpen &&
							$(
								"kv-button",
								{
									class: "save-mobile",
									primary: true,
									"(click)": () => dropdown.close(),
								},
								[dropdown.t("show")],
							),
					],
				),
			]),
		]),
	];
};
