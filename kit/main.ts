/*
 * Fills the list of controls and shows the chosen one in a frame, with the choices passed on in
 * the query.
 */
import "../kvw/source/look/page.css";
import "./kit.css";
import { controls } from "./control";

const frame = document.querySelector("iframe") as HTMLIFrameElement;
const selects = document.querySelectorAll("select");
const control = document.querySelector("[name=control]") as HTMLSelectElement;
// The options must exist before the loop below can select one from the address.
control.append(...[...controls.keys()].map((name) => new Option(name)));

/** The choices stand in the address, so that a reload keeps them. */
function show(): void {
	const query = new URLSearchParams();
	for (const { name, value } of selects) if (value) query.set(name, value);
	history.replaceState(null, "", `?${query}`);
	frame.style.width = query.has("width") ? `${query.get("width")}px` : "";
	frame.src = `controls.html?${query}`;
}

for (const select of selects) {
	select.value = new URLSearchParams(location.search).get(select.name) ?? "";
	// A value that no option has leaves the index at -1, so the first option is taken.
	if (select.selectedIndex < 0) select.selectedIndex = 0;
	select.addEventListener("change", show);
}
show();
