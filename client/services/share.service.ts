import "../components/share/share.component";
import type { Tournament } from "../../kvw/source/models/tournament";
import modal from "../../kvw/source/services/modal";
import { blurBehind } from "./blur";

/** Opens the dialog in which a user copies the way into a tournament for friends. */
export default function share({
	url,
	tournament,
	header,
}: {
	/** The whole address of the invitation. */
	url: string;
	tournament: Tournament;
	/** The dialog's title. */
	header: string;
}): void {
	const content = document.createElement("kv-share");
	Object.assign(content, { url, tournament });
	blurBehind(modal(content, { class: "share-modal", header }));
}
