import { withModule } from "../../kvw/source/atoms/module-loader/module-loader";
import { e } from "../../kvw/source/lib/e";
import type { Tournament } from "../../kvw/source/models/tournament";
import modal from "../../kvw/source/services/overlays/modal";
import { blurBehind } from "./blur";

const load = () => import("../components/share/share.component");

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
	const content = withModule(e("kv-share", { url, tournament }), load);
	blurBehind(modal(content, { class: "share-modal", header }));
}
