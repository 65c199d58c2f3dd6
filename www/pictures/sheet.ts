/**
 * The sheet from which `npm run pictures` takes the files of www/assets: each figure becomes the
 * file that it names. They hold names and figures, but no words that would need translation.
 */
import "../../kvw/source/look/page.css";
import "./sheet.css";
import { banners } from "./banners";
import { drawings } from "./drawings";
import { logos } from "./logos";
import { steps } from "./steps";

for (const [file, markup] of Object.entries({
	...banners,
	...steps,
	...logos,
	...drawings,
})) {
	const figure = document.createElement("figure");
	figure.dataset.file = file;
	figure.className = file.replace(/^.*\/|\..*$/g, "");
	figure.innerHTML = markup;
	document.body.append(figure);
}
await document.fonts.ready;
document.documentElement.dataset.ready = "";
