import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
	type Varying,
} from "../../lib/component";
import { clamp } from "../../lib/util";
import template from "./template";

/** Which thumb: the low one, or the high one, which is the only one of a single value. */
export type Thumb = 0 | 1;

/** Takes the noise off sums of fractions, such as 0.30000000000000004. */
const clean = (value: number) => Number(value.toPrecision(12));

/**
 * Picks a value, or a range of two, by dragging thumbs along a rail or with the arrow keys.
 *
 * The property `value` holds the list [low, high].
 *
 * @attr {Number} min 0 when absent
 * @attr {Number} max 100 when absent
 * @attr {Number} step 1 when absent; steps count from 0
 * @attr {Boolean} single one value, the high one
 * @fires valueChanged {value} at each step: the list, or the one value
 * @fires update:slider {slider} the same
 */
@Component("kv")
@Template(template)
@Attribute("min", Number)
@Attribute("max", Number)
@Attribute("step", Number)
@Attribute("single", Boolean)
export class Slider extends ComponentElement {
	declare min: number | undefined;
	declare max: number | undefined;
	declare step: number | undefined;
	declare single: boolean;
	declare fires: {
		valueChanged: { value: Varying };
		"update:slider": { slider: Varying };
	};

	#value: number[] = [];

	get value(): number[] {
		return this.#value;
	}

	set value(value: number[] | undefined) {
		this.#value = value ?? [];
		this.adjust();
	}

	get limits(): { min: number; max: number; step: number } {
		const { min = 0, max = 100, step } = this;
		return { min, max, step: step || 1 };
	}

	override attached() {
		this.adjust(true);
	}

	/** Brings the values to steps between the limits, in their order. */
	snap() {
		const { min, max, step } = this.limits;
		const [low = min, high = max] = this.#value;
		this.#value = [low, high]
			.map((value) => {
				// A value on a step may lie a trace below it.
				const steps = Math.floor(clean(clamp(value, min, max) / step));
				return clean(steps * step);
			})
			.sort((a, b) => a - b);
	}

	adjust(isSnapped = false) {
		if (isSnapped) this.snap();
		this.render();
	}

	/** Where a thumb stands on the rail, from 0 to 1. */
	ratio(thumb: Thumb): number {
		const { min, max } = this.limits;
		const value = this.#value[thumb];
		return value === undefined || max === min
			? thumb
			: clamp((value - min) / (max - min), 0, 1);
	}

	/** Moves a thumb to a place on the rail; gives the thumb that now holds the value. */
	move(ratio: number, thumb: Thumb): Thumb {
		const { min, max } = this.limits;
		return this.#set(min + (max - min) * ratio, thumb);
	}

	#set(value: number, thumb: Thumb): Thumb {
		this.snap();
		this.#value[thumb] = value;
		const [low = 0, high = 0] = this.#value;
		const isCrossed = low > high && !this.single;
		this.adjust(true);
		const now = this.single ? this.#value[1] : this.#value;
		this.emit("valueChanged", { value: now });
		this.emit("update:slider", { slider: now });
		return isCrossed ? ((1 - thumb) as Thumb) : thumb;
	}

	startDrag(event: PointerEvent, first: Thumb) {
		const target = event.currentTarget as HTMLElement;
		let thumb = first;
		const drag = (move: PointerEvent) => {
			thumb = this.onDrag(move, thumb);
		};
		const end = () => {
			target.removeEventListener("pointermove", drag);
			target.removeEventListener("lostpointercapture", end);
		};
		target.setPointerCapture(event.pointerId);
		target.addEventListener("pointermove", drag);
		target.addEventListener("lostpointercapture", end);
	}

	onDrag(event: PointerEvent, thumb: Thumb): Thumb {
		const { left, width } = this.getBoundingClientRect();
		return this.move((event.clientX - left) / width, thumb);
	}

	onKey(event: KeyboardEvent, thumb: Thumb) {
		const { min, max, step } = this.limits;
		const now = this.#value[thumb] ?? min;
		const values: Record<string, number> = {
			ArrowRight: now + step,
			ArrowUp: now + step,
			ArrowLeft: now - step,
			ArrowDown: now - step,
			PageUp: now + 10 * step,
			PageDown: now - 10 * step,
			Home: min,
			End: max,
		};
		const value = values[event.key];
		if (value === undefined) return;
		event.preventDefault();
		this.#set(value, thumb);
	}
}

export default factory(Slider);

declare global {
	interface HTMLElementTagNameMap {
		"kv-slider": Slider;
	}
}
