import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/** What is won from one place to another, counted from 1. */
export type PrizeRange = readonly [prize: string, from: number, to: number];

/**
 * The fixed prizes of a tournament, such as goods or tickets, with the places that win them.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("prizes")
@Attribute("tournament", Tournament)
export class Prizes extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare t: Translate;

	get prizes(): PrizeRange[] {
		const groups = [...(this.tournament?.prizesGrouped ?? [])];
		return groups.map(([prize, places]) => [
			prize,
			(places[0] ?? 0) + 1,
			(places.at(-1) ?? 0) + 1,
		]);
	}
}

export default factory(Prizes);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prizes": Prizes;
	}
}
