import moduleLoader from "../../atoms/module-loader/module-loader";
import { e } from "../../lib/e";
import { type DialogOptions, modal } from "../../services/modal";

// Most visits open none of them, so their modules come with the first one.
const modules = {
	"kv-player-matches": () =>
		import("../../molecules/player-matches/player-matches"),
	"kv-sport-rules": () => import("../../molecules/sport-rules/sport-rules"),
	"kv-sport-rules-horses": () =>
		import("../../molecules/sport-rules-horses/sport-rules-horses"),
};

/** Opens a dialog with one element. */
export function dialog(
	tag: keyof typeof modules,
	properties: object,
	options: DialogOptions = {},
) {
	const content = e(tag, { ...properties });
	const isHere = customElements.get(tag);
	const load = modules[tag];
	return modal(isHere ? content : [content, moduleLoader({ load })], options);
}
