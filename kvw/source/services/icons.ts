import { fetchIcons } from "../atoms/icons/icons";

/** An icon of the sprite as an address that can serve as a picture's source. */
export default async function iconImage(id: string): Promise<string> {
	const icon = (await fetchIcons()).getElementById(id);
	if (!icon) throw new Error(`No icon is called "${id}".`);
	return `data:image/svg+xml;utf8,${encodeURIComponent(icon.outerHTML)}`;
}
