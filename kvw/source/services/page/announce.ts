/** A screen reader speaks what comes into a region that it knows already. */
const NOTICED = 100;

/** What has been said goes again, or it would be found at the end of the page. */
const LASTS = 5000;

const HIDDEN =
	"position: fixed; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%); white-space: nowrap";

type Voice = "polite" | "assertive";

/** Dialogs leave them in reach (`isolate` of `overlays`). None says `aria-modal`, which would silence them. */
const regions = new Map<Voice, HTMLElement>();

function findRegion(voice: Voice): HTMLElement {
	const known = regions.get(voice);
	if (known?.isConnected) return known;
	const region = document.createElement("div");
	region.ariaLive = voice;
	region.style.cssText = HIDDEN;
	document.body.append(region);
	regions.set(voice, region);
	return region;
}

/**
 * Says a text to people who hear the page, once they have heard what is being said; what is urgent, at
 * once. For what changes somewhere else than where they are: what gets the focus speaks by itself, as does
 * what has the role "alert" or "status". Toasts speak through this.
 */
export function announce(text: string, isUrgent = false): void {
	const speaker = findRegion(isUrgent ? "assertive" : "polite");
	setTimeout(() => {
		const line = document.createElement("p");
		line.textContent = text;
		speaker.append(line);
		setTimeout(() => line.remove(), LASTS);
	}, NOTICED);
}
