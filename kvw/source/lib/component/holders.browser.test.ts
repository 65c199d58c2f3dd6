/*
 * Checks in a browser that elements are drawn again when records they hold change. A small
 * component counts its drawings by title, and one of its elements also changes its record while
 * drawing. The test then changes records step by step and compares the counts, which are cleared
 * before each step.
 */
import { expect, test } from "vitest";
import { Base, model } from "../model";
import { frames, place } from "../testing";
import { List } from "../util";
import { Attribute, Component, ComponentElement, Template } from ".";

@model()
class Boat extends Base {
	declare name: string | undefined;
	declare views: number | undefined;
}

/** The drawings of each element, by its title. */
const drawings: Record<string, number> = {};

@Component("test")
@Template<Harbour>((harbour) => {
	const { boat, boats = [], title } = harbour;
	drawings[title] = (drawings[title] ?? 0) + 1;
	// Each drawing raises `views` again, so an element that answered its own change would be drawn
	// without end.
	if (title === "counts views" && boat)
		Boat.instance(boat.id, { views: (boat.views ?? 0) + 1 });
	return [boat?.name, boats.map(({ name }) => name)];
})
@Attribute("boat", Boat)
@Attribute("boats", List(Boat))
class Harbour extends ComponentElement {
	declare boat: Boat | undefined;
	declare boats: Boat[] | undefined;
}

test("an element is drawn when a record changes that it holds, once a frame", async () => {
	for (const id of [1, 2, 3]) Boat.create({ id, name: `Boat ${id}` });
	const box = await place(`<div>
		<test-harbour title="one" boat="1"></test-harbour>
		<test-harbour title="two and three" boats="2,3"></test-harbour>
		<test-harbour title="none"></test-harbour>
		<test-harbour title="counts views" boat="1"></test-harbour>
	</div>`);
	const [one, several] = [...box.querySelectorAll<Harbour>("test-harbour")];
	const drawn = async (change: () => void) => {
		// Lets drawings already queued finish first, so that they are not counted with those of
		// `change`.
		await frames();
		for (const title in drawings) delete drawings[title];
		change();
		// Several frames, because a drawing may itself change a record and so queue another
		// element for a later one.
		await frames(4);
		return { ...drawings };
	};
	const rename = (id: number, name: string) => Boat.create({ id, name });

	expect(
		await drawn(() => {
			rename(1, "Anna");
			rename(1, "Bella");
		}),
		// What the last one changes itself is news for the first alone.
	).toEqual({ one: 2, "counts views": 1 });
	expect(one?.shadowRoot?.textContent).toBe("Bella");
	expect(await drawn(() => rename(3, "Clara"))).toEqual({ "two and three": 1 });
	expect(several?.shadowRoot?.textContent).toBe("Boat 2Clara");
	// The name is already "Clara", so nothing is drawn.
	expect(await drawn(() => rename(3, "Clara"))).toEqual({});

	// Setting the property moves the element from record 1 to record 2.
	if (one) one.boat = Boat.instance(2);
	expect(await drawn(() => rename(2, "Dora"))).toEqual({
		one: 1,
		"two and three": 1,
	});
	one?.remove();
	// Once removed, "one" no longer holds record 2.
	expect(await drawn(() => rename(2, "Emma"))).toEqual({ "two and three": 1 });
});
