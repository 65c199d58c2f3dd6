import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Assertion } from "../../models/assertion";
import { AssertionGroup, type Game } from "../../models/assertion-group";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { keepPlace } from "../../services/overlays/focus";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../molecules/assertion-create/assertion-create";
import type { Scope } from "../../molecules/assertion-create/assertion-create";
import template from "./template";

/** Kinds whose outcomes lie above or below a line. */
const sided: readonly (Game | undefined)[] = ["pivot", "range", "total"];

/** A statement says what its fields show, and nothing that another kind has left. */
function tidy(assertion: Assertion, game: Game | undefined): void {
	const { draw, over, value } = assertion;
	const isMatch = game === "match";
	assertion.draw = isMatch ? Boolean(draw) : undefined;
	assertion.over = sided.includes(game) ? Boolean(over) : undefined;
	assertion.value = isMatch ? undefined : value;
}

/**
 * Where a group of statements about real sport is put together: its kind, what it is about, and the
 * statements one by one. It begins anew at each visit, unless its host gives it a group to go on with. It
 * checks nothing and saves nothing: that is for the host, which puts fields of its own beside each statement.
 *
 * @attr {String} sport
 * @attr {Season} season that of statements without one
 * @attr {Tournament} tournament offers its own seasons alone
 * @attr {AssertionGroup} group
 * @fires groupChanged {group} after each change of the group or of a statement
 * @slot footer behind the button that adds a statement
 * @slot assertionID the host's fields for the statement of this id
 */
@Component("kv")
@Template(template)
@Translation("assertions_create")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("tournament", Tournament)
@Attribute("group", AssertionGroup)
export class AssertionsCreate extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare tournament: Tournament | undefined;
	declare group: AssertionGroup | undefined;
	declare fires: { groupChanged: { group?: AssertionGroup | undefined } };

	/** The line that is being typed. It is stored in whole steps, and shows them once it is left. */
	typing: { assertion: Assertion; text: string } | undefined;
	/** The lines that have become others since: whoever sells them has people look again first. */
	readonly moved = new Set<Assertion>();

	get lastAssertion(): Assertion | undefined {
		return this.group?.assertions.at(-1);
	}

	override attached() {
		if (this.group) return;
		this.group = AssertionGroup.create();
		this.addAssertion();
	}

	override detached() {
		this.group = undefined;
		this.moved.clear();
	}

	/** Most statements of a group are about the same match. */
	addAssertion(like = this.lastAssertion): Assertion {
		const assertion = Assertion.create({ assertionGroupId: this.group?.id });
		if (like) {
			const { realMatch, round, rounds, season } = like;
			Object.assign(assertion, { realMatch, round, rounds, season });
		}
		this.#notify();
		return assertion;
	}

	removeAssertion(assertion: Assertion) {
		this.moved.delete(assertion);
		keepPlace(this)();
		assertion.remove();
		this.#notify();
	}

	updateAssertion(assertion: Assertion, scope: Scope) {
		const { match, player, round, rounds, season, team } = scope;
		const isEmpty = [match, player, round, rounds, season, team].every(
			(one) => one === undefined,
		);
		if (isEmpty) return;
		this.set(assertion, {
			realMatch: match,
			realPlayer: player,
			realTeam: team,
			season,
			round,
			rounds: rounds && [...rounds],
		});
	}

	set<Item extends Assertion | AssertionGroup>(
		record: Item,
		changes: { [Name in keyof Item]?: Item[Name] | undefined },
	) {
		const lines = (this.group?.assertions ?? []).map((assertion) => {
			const { displayValue, step } = assertion;
			return { assertion, displayValue, step };
		});
		Object.assign(record, changes);
		// Points of another sport are stored in other units: people go on reading the line that was typed.
		for (const { assertion, displayValue, step } of lines) {
			if (displayValue === undefined || step === assertion.step) continue;
			assertion.typeLine(displayValue);
			if (assertion.displayValue !== displayValue) this.moved.add(assertion);
		}
		this.#notify();
	}

	typeLine(assertion: Assertion, text: string) {
		this.typing = { assertion, text };
		this.moved.delete(assertion);
		if (text === "") assertion.value = undefined;
		else assertion.typeLine(Number(text));
		this.#notify();
	}

	endTyping() {
		const { assertion, text } = this.typing ?? {};
		if (assertion && text && Number(text) !== assertion.displayValue)
			this.moved.add(assertion);
		this.typing = undefined;
		this.render();
	}

	#notify() {
		const { assertions = [], game } = this.group ?? {};
		for (const assertion of assertions) tidy(assertion, game);
		this.render(() => this.emit("groupChanged", { group: this.group }));
	}
}

export default factory(AssertionsCreate);

declare global {
	interface HTMLElementTagNameMap {
		"kv-assertions-create": AssertionsCreate;
	}
}
