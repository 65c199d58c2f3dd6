import { type PointerInput, pointer } from "./pointer";

type Styled = HTMLElement | SVGElement;

let image: Styled | undefined;

/** Shows what is being dragged under the pointer: the given element, or else a copy of the source. */
export function setImage(
	source: Element,
	event: PointerInput,
	given?: Element,
): void {
	destroyImage();
	image = (given ?? source.cloneNode(true)) as Styled;
	image.removeAttribute("id");
	image.classList.add("zx-dragging-image");
	Object.assign(image.style, {
		position: "fixed",
		top: "0",
		left: "0",
		pointerEvents: "none",
		opacity: "0",
	});
	document.body.append(image);
	moveImage(event);
}

export function moveImage(event: PointerInput): void {
	if (!image) return;
	const { clientX, clientY } = pointer(event);
	if (image.style.opacity === "0") image.style.opacity = "";
	image.style.transform = `translate(${clientX}px, ${clientY}px)`;
}

export function destroyImage(): void {
	image?.remove();
	image = undefined;
}
