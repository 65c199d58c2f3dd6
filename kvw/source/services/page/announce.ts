/** A screen reader speaks what comes into a region that it knows already. */
const NOTICED = 100;

/** What has been said goes again, or it would be found at the end of the page. */
const LASTS = 5000;

const HIDDEN =
	"position: fixed; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%); white-space: nowrap";

let region: HTMLElement | undefined;

function findRegion(): HTMLElement {
	if (region?.isConnected) return region;
	region = document.createElement("div");
	region.ariaLive = "polite";
	region.style.cssText = HIDDEN;
	document.body.append(region);
	return region;
}

/**
 * Says a text to people who hear the page, once they have heard what is being said. For what changes
 * somewhere else than where they are: what gets the focus speaks by itself, as toasts do and what has
 * the role "alert" or "status".
 */
export function announce(text: string): void {
	const speaker = findRegion();
	setTimeout(() => {
		const line = document.createElement("p");
		line.textContent = text;
		speaker.append(line);
		setTimeout(() => line.remove(), LASTS);
	}, NOTICED);
}
