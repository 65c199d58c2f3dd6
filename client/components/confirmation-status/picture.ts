import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";

/** A picture beside the text, in the panel that the screens about confirmations share. */
export default (name: string) =>
	$("div", { class: "picture" }, [
		$("img", { src: config.assetPath(`lumora/${name}.svg`), alt: "" }),
	]);
