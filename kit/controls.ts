import "../kvw/source/look/page.css";
import "./kit.css";
import brisvel from "../kvw/source/look/brisvel.css?inline";
import { type Control, controls } from "./control";

// `controls.html?control=button&brand=brisvel` shows one control, in one brand.
const query = new URLSearchParams(location.search);

if (query.get("brand") === "brisvel") {
	const style = document.createElement("style");
	style.textContent = brisvel;
	document.head.append(style);
}

function example(heading: string, content: string | (() => Node)): HTMLElement {
	const section = document.createElement("section");
	const title = document.createElement("h3");
	title.textContent = heading;
	const box = document.createElement("div");
	box.className = "example";
	if (typeof content === "string") box.innerHTML = content;
	else box.append(content());
	section.append(title, box);
	return section;
}

function show({ title, examples }: Control): void {
	const heading = document.createElement("h2");
	heading.textContent = title;
	const sections = Object.entries(examples).map(([name, content]) =>
		example(name, content),
	);
	document.querySelector("main")?.append(heading, ...sections);
}

const wanted = query.get("control");
for (const [name, load] of controls) {
	if (!wanted || wanted === name) show(await load());
}
document.documentElement.dataset.ready = "";
