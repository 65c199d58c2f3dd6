export type ScreenSize = "desktop" | "tablet" | "tablet-portrait" | "mobile";

// The limits of the elements' own style sheets. Reading a match forces no style calculation.
const tablet = globalThis.matchMedia?.("(max-width: 1024px)");
const mobile = globalThis.matchMedia?.("(max-width: 800px)");
const low = globalThis.matchMedia?.("(max-height: 480px)");

const PAUSE = 250;

class Screen {
	/** "tablet-portrait" is a name that templates may use; no width gives it. */
	get size(): ScreenSize {
		if (mobile?.matches) return "mobile";
		return tablet?.matches ? "tablet" : "desktop";
	}

	get isMobile(): boolean {
		return this.size === "mobile";
	}

	get isTablet(): boolean {
		return this.size === "tablet" || this.isTabletPortrait;
	}

	get isTabletPortrait(): boolean {
		return this.size === "tablet-portrait";
	}

	get isDevice(): boolean {
		return this.size !== "desktop";
	}

	/** A phone held sideways, or a page enlarged four times: little may stand still above what scrolls. */
	get isLow(): boolean {
		return Boolean(low?.matches);
	}

	/** Calls back once the window has come to rest after being resized; the result stops that. */
	observe(callback: (screen: Screen) => unknown): () => void {
		let timer: ReturnType<typeof setTimeout>;
		const wait = () => {
			clearTimeout(timer);
			timer = setTimeout(() => callback(this), PAUSE);
		};
		addEventListener("resize", wait);
		return () => {
			removeEventListener("resize", wait);
			clearTimeout(timer);
		};
	}
}

/** The size class of the window. */
export default new Screen();
