/*
 * Drives kv-form-control in a real browser with keys, pastes, clicks and input-method text. Most
 * checks concern number fields, where the control's value and the text of the native field may
 * differ while somebody types, such as 10 and "10.00". Several tests add a host that writes values
 * back during the events, because that must not disturb the typing.
 */
import { expect, test, vi } from "vitest";
import { cdp, userEvent } from "vitest/browser";
import { expectAccessible, frames, place } from "../../lib/testing";
import type { FormControl } from "./form-control";
import "./form-control";

const field = (attributes: string) =>
	place<FormControl>(`<kv-form-control ${attributes}></kv-form-control>`);

/**
 * Focuses by script rather than by a click, then sends real key presses.
 */
async function type(control: FormControl, text: string) {
	control.input?.focus();
	await userEvent.keyboard(text);
}

/**
 * Goes through the real clipboard: the text is selected and copied in a second field, then pasted
 * into the control.
 */
async function paste(control: FormControl, text: string) {
	const source = await place<HTMLInputElement>(`<input value="${text}">`);
	source.select();
	await userEvent.copy();
	control.input?.focus();
	await userEvent.paste();
}

test("who types before a number, and gets the highest one for it, doesn't go on with that", async () => {
	const control = await field(`type="number" max="5000"`);
	// After "500" and Home the 7 makes 7500, which becomes 5000 at once. As it was typed before
	// other digits, the whole number is selected, so the 5 replaces it and Delete finds nothing
	// behind the caret. Without the selection the 5 would land behind 5000.
	await type(control, "500{Home}75{Delete}");
	expect([control.value, control.input?.value]).toEqual([5, "5"]);
});

test("a host that sets the number it was told never disturbs the typing", async () => {
	const control = await field(`type="number"`);
	const told: unknown[] = [];
	control.addEventListener("valueChanged", (event) => {
		const { value } = event as Event & { value: number };
		told.push(value);
		// At "10.00" the host sets 10. That equals what the text reads, so the setter leaves the
		// text alone; otherwise the noughts on the way to 10.05 would vanish.
		control.value = value;
	});
	await type(control, "10.00");
	expect(control.input?.value).toBe("10.00");
	await userEvent.clear(control.input as Element);
	// An emptied field reads 0, and the 0 that the host sends back isn't written into it.
	expect([control.value, control.input?.value]).toEqual([0, ""]);
	await type(control, "1.05");
	expect(told.at(-1)).toBe(1.05);

	// Another number than the typed one is shown, even while the field is in use.
	control.value = 7;
	expect(control.input?.value).toBe("7");
});

// Only a number field is capped, and not by a max of 0. A number below min stays as typed, and
// commas in plain text are left as they are.
test.each([
	[`type="number" max="50"`, "75", 50],
	[`type="number" max="50" min="10"`, "5", 5],
	[`type="number" max="0"`, "75", 75],
	[`max="50"`, "75", "75"],
	["", "Flat 3, 12 Harbour Road, 1.5", "Flat 3, 12 Harbour Road, 1.5"],
	[`type="textarea"`, "1,234,567", "1,234,567"],
])(
	"<kv-form-control %s> with %s typed reads %s",
	async (attributes, text, value) => {
		const control = await field(attributes);
		await type(control, text);
		expect(control.value).toBe(value);
		expect(control.input?.value).toBe(String(value));
	},
);

// A comma before three digits parts thousands, so "10,000" is 10000, but not behind a lone 0:
// "0,125" is 0.125. A single point is the decimal one, so "10.000" is 10.
test.each([
	["20,5", 20.5],
	["20,50", 20.5],
	["10,000", 10_000],
	["1,234.50", 1234.5],
	["1.234,50", 1234.5],
	["1,234,567", 1_234_567],
	["12,34,567", 1_234_567],
	["12,34,567.5", 1_234_567.5],
	["0.125", 0.125],
	["0,125", 0.125],
	["10.000", 10],
	["Rs. 500", 500],
	["500/-", 500],
	["kr 500,-", 500],
	["−1.5", -1.5],
])("%s reads %d, typed or pasted", async (text, value) => {
	const control = await field(`type="number"`);
	await paste(control, text);
	expect(control.value).toBe(value);
	await userEvent.clear(control.input as Element);
	await type(control, text);
	expect(control.value).toBe(value);
	// Compared as numbers, since the field may still say "20.50" where the value is 20.5.
	expect(Number(control.input?.value)).toBe(value);
});

// A text with two numbers gives nothing, hence 0 for "500 for 2". A blank counts as part of the
// number only before a group of three digits.
test.each([
	["Rs.1,000.00", 1000],
	["₹ 500", 500],
	["1 000 ", 1000],
	["१२५", 125],
	["500 for 2", 0],
])("%s reads %d when it is pasted", async (text, value) => {
	const control = await field(`type="number"`);
	await paste(control, text);
	expect(control.value).toBe(value);
});

test("noughts stay while the digit before them is another one, though the host shows no 0", async () => {
	const control = await field(`type="number"`);
	// Home and Delete leave "00", which reads 0, and this host answers with undefined. The setter
	// takes that for the same 0 and keeps the text, so the 2 makes "200" instead of 2.
	control.addEventListener("valueChanged", () => {
		control.value = Number(control.value) || undefined;
	});
	await type(control, "100");
	await userEvent.keyboard("{Home}{Delete}2");
	expect(control.value).toBe(200);
});

test("a minus stays though the host is told of an empty field, and says so", async () => {
	const control = await field(`type="number"`);
	control.value = 1.5;
	// While only a minus stands in it, a native number field gives "" as its value. The host sets
	// that same "", which the control already holds, so nothing is rewritten and the minus
	// survives.
	control.addEventListener("input", () => {
		control.value = control.input?.value;
	});
	await type(control, "-2.5");
	expect(control.value).toBe(-2.5);
});

test("a comma counts where it is typed, and only once a digit follows", async () => {
	const control = await field(`type="number"`);
	// The caret goes behind the 1, so the comma stands before 234 and parts thousands: still 1234.
	await type(control, "1234{ArrowLeft}{ArrowLeft}{ArrowLeft},");
	expect(control.value).toBe(1234);
	await userEvent.clear(control.input as Element);
	// The last comma has no digit behind it and must not turn 20,50 into a larger number.
	await type(control, "20,50,");
	expect(control.value).toBe(20.5);
	// The point of a number that the host sets is one.
	control.value = 10.25;
	await type(control, "{End}5");
	expect(control.value).toBe(10.255);
});

test("what is typed takes a number's place after the first press, and the wheel leaves it alone", async () => {
	const control = await field(`type="number"`);
	control.value = 10;
	const input = control.input as HTMLInputElement;
	// The place lies to the right of the digits, so a press that sets the caret puts it at their
	// end: the 1 after 500 makes 5001.
	const press = () => userEvent.click(input, { position: { x: 60, y: 10 } });
	await press();
	await userEvent.keyboard("500");
	expect(control.value).toBe(500);
	await press();
	await userEvent.keyboard("1");
	expect(control.value).toBe(5001);
	// Leaving the field makes the next press count as a first one again.
	input.blur();
	await press();
	// The host may have a newer one before anything is typed.
	control.value = 37.5;
	await userEvent.keyboard(",5");
	expect(control.value).toBe(0.5);
	input.blur();
	// The menu in which people choose "Paste".
	await userEvent.click(input, { button: "right" });
	await userEvent.keyboard("20");
	expect(control.value).toBe(20);
	// Browsers may step a focused number field when the wheel turns over it.
	await userEvent.wheel(input, { delta: { y: 100 }, times: 3 });
	await frames();
	expect(control.value).toBe(20);
});

test("who has looked a sum up in another tab types it in place of the suggested one", async () => {
	const control = await field(`type="number"`);
	control.value = 10;
	const input = control.input as HTMLInputElement;
	const press = () => userEvent.click(input, { position: { x: 60, y: 10 } });
	await press();
	// A blur while the document lacks the focus means that the window was left, not the field. The
	// next press therefore still counts as the first, and 25 replaces the 10 instead of joining
	// it.
	const look = vi.spyOn(document, "hasFocus").mockReturnValue(false);
	input.blur();
	look.mockRestore();
	input.focus();
	await press();
	await userEvent.keyboard("25");
	expect(control.value).toBe(25);
});

test("a second tap puts the caret, though browsers keep what is selected", async () => {
	const control = await field(`type="number"`);
	control.value = 10;
	const { input } = control;
	input?.focus();
	const finger = { bubbles: true, pointerType: "touch" };
	// Events made by script don't move the caret, so the control has to do it: the 5 joins the 10
	// as 105, where a kept selection would give 5.
	input?.dispatchEvent(new PointerEvent("pointerdown", finger));
	input?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
	await userEvent.keyboard("5");
	expect(control.value).toBe(105);
});

test("what an input method composes is written once, with its comma", async () => {
	const control = await field(`type="number"`);
	control.value = 10;
	control.input?.focus();
	// Three stages of one composition, each replacing the last, before the text is committed
	// below. Handling a stage as finished typing would write digits twice.
	for (const text of ["20", "20,", "20,5"])
		await cdp().send("Input.imeSetComposition", {
			text,
			selectionStart: text.length,
			selectionEnd: text.length,
		});
	await cdp().send("Input.insertText", { text: "20,5" });
	expect([control.value, control.input?.value]).toEqual([20.5, "20.5"]);
});

test("a value set before the field is drawn shows, in the form of its type", async () => {
	const control = document.createElement("kv-form-control");
	control.type = "date";
	// There is no native field yet, so the value is only remembered and written once the field is
	// drawn. The time of day is cut off, as a date field takes days alone.
	control.value = "2027-04-18T19:30:00";
	document.body.append(control);
	await frames();
	expect(control.input?.value).toBe("2027-04-18");
	expect(control.value).toBe("2027-04-18");
	control.remove();
});

test("any amount from the lowest on is valid, and the arrows count from it in ones", async () => {
	// Native steps count from min: in ones from 10.5 they would call 20 invalid and lead from
	// there to 20.5, not to 21.
	const control = await field(`type="number" min="10.5"`);
	await type(control, "20");
	expect(control.input?.checkValidity()).toBe(true);
	await type(control, "{ArrowUp}");
	expect(control.value).toBe(21);
});

test("the sign for no limit follows the value", async () => {
	const control = await field(`type="number" infinite="0" min="2"`);
	const hasSign = () => control.querySelector("kv-icon") !== null;
	// The empty field reads 0, the value that means no limit here, and isn't marked as wrong
	// though it lies below min.
	expect(hasSign()).toBe(true);
	expect(control.input?.ariaInvalid).toBe("false");
	await type(control, "5");
	await frames();
	expect(hasSign()).toBe(false);
});

test("what happens in the field is told outside", async () => {
	const control = await field(`placeholder="E-mail" autofocus`);
	const heard = vi.fn();
	// Listening on the parent proves that the events bubble. The native change carries no value,
	// hence undefined, and comes before the blur.
	for (const name of ["formcontrol:focusout", "blur", "valueChanged", "change"])
		control.parentElement?.addEventListener(name, (event) =>
			heard(name, (event as Event & { value?: string }).value),
		);
	expect(document.activeElement).toBe(control.input);
	await userEvent.keyboard("a");
	control.input?.blur();
	expect(heard.mock.calls).toEqual([
		["valueChanged", "a"],
		["change", undefined],
		["blur", "a"],
		["formcontrol:focusout", undefined],
	]);
	await expectAccessible(control);
});

test("a suggestion counts as soon as it is chosen, the way Firefox tells of it, too", async () => {
	const control = await field(`list="names"`);
	const input = control.input as HTMLInputElement;
	const changed = vi.fn();
	control.addEventListener("change", () => changed(control.value));
	// Sets the text and sends the event by hand, since the kind of input is what tells a chosen
	// suggestion from typing.
	const write = (text: string, inputType: string) => {
		input.value = text;
		input.dispatchEvent(new InputEvent("input", { bubbles: true, inputType }));
	};
	write("osc", "insertText");
	expect(changed).not.toHaveBeenCalled();
	// The control sends the change itself. Its own listener for it then finds the text unchanged,
	// so nothing is told twice.
	write("oscar", "insertReplacementText");
	expect(changed).toHaveBeenCalledExactlyOnceWith("oscar");
});

test("a field that wants the focus leaves it to one where somebody types already", async () => {
	const form = document.createElement("form");
	form.innerHTML = `<kv-form-control autofocus></kv-form-control>
		<kv-form-control type="password"></kv-form-control>`;
	document.body.append(form);
	// One frame only, so that the password field gets the focus before the first control has
	// claimed it.
	await frames(1);
	const [first, password] = form.querySelectorAll("input");
	password?.focus();
	await frames(3);
	expect(document.activeElement).toBe(password);

	// Removing the form drops the focus. Put back, the control asks for it again, and now nobody
	// else has it.
	form.remove();
	document.body.append(form);
	await frames(3);
	expect(document.activeElement).toBe(first);
	form.remove();
});

test("the field takes its name also when the words for it come late", async () => {
	// The label is empty when the field is first drawn and is filled in only afterwards.
	const control = await field(`aria-label=""`);
	control.setAttribute("aria-label", "Rows per page");
	await frames();
	expect(control.input?.ariaLabel).toBe("Rows per page");
});
