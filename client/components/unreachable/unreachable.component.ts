import "../../../kvw/source/atoms/icons/icons";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { openLayer } from "../../../kvw/source/services/overlays/layer";
import css from "./style.css?inline";

/**
 * Stands alone on the screen of somebody who has never been here, while the texts can't be had: no
 * button below it would have a name.
 */
@Component("kv")
@Template(() => [
	$("style", {}, [css]),
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		"We can't reach our servers. We keep trying.",
	]),
])
export class Unreachable extends ComponentElement {
	override attached() {
		openLayer(this);
	}
}

export default factory(Unreachable);

declare global {
	interface HTMLElementTagNameMap {
		"kv-unreachable": Unreachable;
	}
}
