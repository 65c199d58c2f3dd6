/*
 * Fills the kit's page with the control that the address asks for, or with the whole set.
 */
import "../kvw/source/look/page.css";
import "./kit.css";
import brisvel from "../kvw/source/look/brisvel.css?inline";
import { controls, show } from "./control";

// `controls.html?control=button&brand=brisvel` shows one control, in one brand.
const query = new URLSearchParams(location.search);

if (query.get("brand") === "brisvel") {
	const style = document.createElement("style");
	style.textContent = brisvel;
	document.head.append(style);
}

const main = document.querySelector("main");
/**
 * Controls load one after another and so keep the map's order; an unknown name shows none.
 */
const wanted = query.get("control");
for (const [name, load] of controls) {
	if (!wanted || wanted === name) main?.append(...show(await load()));
}
// Set last, so it marks a page whose controls are in place; a failed load stops before it.
document.documentElement.dataset.ready = "";
