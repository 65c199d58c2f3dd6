/*
 * Shows `kv-icon` within text, in its sizes and in inherited or own colours. Those examples are
 * markup built at import; the sheet of all icons is a function, so the sprite is fetched only when
 * that example is called for.
 */
import "../../kvw/source/atoms/icons/icons";
import type { Control } from "../control";

const icons = (...names: string[]) =>
	names.map((name) => `<kv-icon name="${name}"></kv-icon>`).join(" ");

/**
 * An empty type leaves an empty class, which shows the icon at its default size.
 */
const sized = (type: string) =>
	`<kv-icon name="ui--search" class="${type}"></kv-icon>`;

export default {
	title: "Icons",
	examples: {
		"In a text": `A ${icons("ui--ticket")} ticket for one more entry ${icons("ui--right")}`,
		Sizes: ["", "medium", "large", "stretch"].map(sized).join(" "),
		"In the text's colour": `<span style="color:var(--success-ink)">${icons("ui--tick")} won</span>
			<span style="color:var(--danger-ink)">${icons("ui--cross")} lost</span>`,
		"In their own colours": `<kv-icon name="cups--1" class="default-col medium"></kv-icon>
			<kv-icon name="flags--sv" class="default-col medium"></kv-icon>
			<kv-icon name="events--football--yellow_card" class="default-col medium"></kv-icon>`,
		"All icons": () => {
			// Returned at once while still empty; the icons appear in it when the fetch has
			// finished.
			const sheet = document.createElement("div");
			sheet.style.cssText =
				"display:grid;grid-template-columns:repeat(auto-fill,minmax(130px,1fr));gap:12px;font-size:var(--text-xs)";
			fetch("/icons.svg")
				.then((answer) => answer.text())
				.then((text) => {
					// The space before `id` keeps out attributes that merely end in it, such as
					// `data-id`. `matchAll` throws without the `g` flag.
					const names = [...text.matchAll(/ id="([^"]+)"/g)].map(
						([, name = ""]) => name,
					);
					// Sorting brings names with the same prefix together, such as those with
					// `ui--`.
					sheet.innerHTML = names
						.sort()
						.map(
							(name) =>
								`<div style="overflow-wrap:anywhere"><kv-icon name="${name}" class="medium default-col"></kv-icon><br>${name}</div>`,
						)
						.join("");
				});
			return sheet;
		},
	},
} satisfies Control;
