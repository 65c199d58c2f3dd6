/** The protocol of an address, "https:" for one; nothing if it can't be read. `page` is where it stands, if that matters. */
export function protocolOf(address: string, page?: string): string | undefined {
	try {
		return new URL(address, page).protocol;
	} catch {
		return undefined;
	}
}

/**
 * An address that others have written, for a link: it leads to a page, of ours or of another site.
 * Nothing for all else, such as a script.
 */
export const pageAddress = (address = ""): string | undefined =>
	/^https?:$/.test(protocolOf(address, location.href) ?? "")
		? address
		: undefined;
