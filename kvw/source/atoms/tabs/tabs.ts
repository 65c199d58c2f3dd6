import { Component, factory, Template } from "../../lib/component";
import { $ } from "../../lib/template";
import { Looks } from "../../look/looks";
import "../tab/tab";
import css from "./style.css?inline";

/**
 * A strip of tabs. It only lays them out.
 *
 * Looks: `bottom-bordered` (a line below), `streched` (tabs as wide as the strip allows),
 * `secondary` (quieter, for a strip below another one); `direction` is always a row.
 *
 * @slot `kv-tab` elements
 */
@Component("kv")
@Template(() => [$("style", {}, [css]), $("slot")])
export class Tabs extends Looks(["bottom-bordered", "streched", "secondary"]) {
	direction?: string;
}

export default factory(Tabs);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tabs": Tabs;
	}
}
