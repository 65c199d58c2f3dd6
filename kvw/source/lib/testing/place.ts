import "../../look/page.css";
import { onTestFinished } from "vitest";
import { config } from "../../services/config";

// As for people who ask for less motion: what changes is there at once.
for (const duration of ["--fast", "--medium"])
	document.documentElement.style.setProperty(duration, "0s");

// What news make pages ask is asked at once.
config.spreadSeconds = 0;

/** Lets the page draw: what a change asks for is there after two frames. */
export async function frames(count = 2): Promise<void> {
	for (let index = 0; index < count; index++)
		await new Promise((resolve) => requestAnimationFrame(resolve));
}

/** Puts markup into the page until the test is over, and gives its first element when it is drawn. */
export async function place<E extends Element = HTMLElement>(
	markup: string,
): Promise<E> {
	const box = document.createElement("main");
	box.innerHTML = markup;
	document.body.append(box);
	onTestFinished(() => box.remove());
	await frames();
	return box.firstElementChild as E;
}

/** Fills a field without the rest that a busy machine might take between two fields, or two keys. */
export function typeAtOnce(
	field: HTMLInputElement | HTMLTextAreaElement,
	text: string,
): void {
	field.value = text;
	field.dispatchEvent(new InputEvent("input", { bubbles: true }));
}
