/*
 * Registers a page at /front whose template shows the translated text for "yes", two buttons that
 * switch the locale, and links to two other addresses built with page.link.
 */
import { Page } from "../../client/page";
import "../../kvw/source/atoms/button/button";
import {
	ComponentElement,
	factory,
	Template,
} from "../../kvw/source/lib/component";
import { $ } from "../../kvw/source/lib/template";
import type { Translate } from "../../kvw/source/services/texts/translation";
import {
	locale,
	Translation,
} from "../../kvw/source/services/texts/translation";

/** Shows texts, and leads to the other page and to a dialog. */
@Page("/front")
@Template((page: FrontPage) => [
	$("p", {}, [page.t("yes")]),
	...["en", "no"].map((code) =>
		$("button", { "(click)": () => locale(code) }, [code]),
	),
	$("kv-button", { href: page.link("tournaments") }, ["Tournaments"]),
	$("a", { href: page.link("show-player", { player: 12 }) }, ["Player"]),
])
@Translation("prompt")
class FrontPage extends ComponentElement {
	/**
	 * `declare` emits no class field, so that creating an instance can't overwrite a value that a
	 * decorator provides.
	 */
	declare t: Translate;
}

export default factory(FrontPage);
