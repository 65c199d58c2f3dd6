/** The protocol of an address, "https:" for one; nothing if it can't be read. `page` is where it stands, if that matters. */
export function protocolOf(address: string, page?: string): string | undefined {
	try {
		return new URL(address, page).protocol;
	} catch {
		return undefined;
	}
}
