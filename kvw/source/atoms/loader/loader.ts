import { Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * A turning ring, shown while something loads.
 *
 * The attribute `secondary` draws it in quiet colours. Custom properties: `--loader-size` is the
 * width inside the ring and `--loader-width` the ring's own, both in em of 2 px; `--loader-color` and
 * `--loader-track` are the colours of the turning part and of the rest.
 */
@Component("kv")
@Template(template)
@Translation("loaders")
export class Loader extends Looks(["secondary"]) {
	declare t: Translate;
}

export default factory(Loader);

declare global {
	interface HTMLElementTagNameMap {
		"kv-loader": Loader;
	}
}
