/** Offers what the page holds as a file. */
export function saveFile(name: string, content: Blob): void {
	const address = URL.createObjectURL(content);
	const link = document.createElement("a");
	Object.assign(link, { download: name, href: address });
	link.click();
	// Some browsers read it only after the press.
	setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
