import { Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import template from "./template";

/**
 * A small round badge around a number or a short text.
 *
 * The attributes `subtle`, `success`, `positive`, `warning`, `danger`, `primary`, `accent` and
 * `info` colour it; without one it has no background and the colour of the text around it.
 *
 * Custom properties: `--bubble-size`, `--bubble-margin`, `--bubble-border-radius`, and
 * `--bubble-color` and `--bubble-text` for a background and a text colour of the host's own.
 *
 * @slot the number or text
 */
@Component("kv")
@Template(template)
export class Bubble extends Looks([
	"subtle",
	"success",
	"positive",
	"warning",
	"danger",
	"primary",
	"accent",
	"info",
]) {}

export default factory(Bubble);

declare global {
	interface HTMLElementTagNameMap {
		"kv-bubble": Bubble;
	}
}
