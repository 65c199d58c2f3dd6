import { onTestFinished } from "vitest";

/**
 * A hand that presses again where an element lies now, whatever has come there since. For it no time
 * passes until it waits: a busy machine takes longer for a frame than people for a second press.
 */
export function quickHand(element: Element) {
	const { height, left, top, width } = element.getBoundingClientRect();
	const place = [left + width / 2, top + height / 2] as const;
	const running: Animation[] = [];
	const { animate } = Element.prototype;
	Element.prototype.animate = function (...how) {
		const animation = animate.apply(this, how);
		animation.pause();
		running.push(animation);
		return animation;
	};
	onTestFinished(() => {
		Element.prototype.animate = animate;
	});
	return {
		press() {
			let met = document.elementFromPoint(...place);
			let inner = met?.shadowRoot?.elementFromPoint(...place);
			while (inner && inner !== met) {
				met = inner;
				inner = met.shadowRoot?.elementFromPoint(...place);
			}
			met?.dispatchEvent(
				new MouseEvent("click", { bubbles: true, composed: true, detail: 1 }),
			);
		},
		wait() {
			for (const animation of running.splice(0)) animation.finish();
		},
	};
}
