/*
 * Checks how amounts become money text, through the three ways that lead there: the asynchronous
 * text, the immediate one for elements already on screen, and the hook that fills an element. The
 * translation is mocked, so each test decides what the language table answers and when. Rate, sign
 * and template come from the shared configuration, which is reset before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import english from "../../../../sandbox/texts/en/currency.json";
import norwegian from "../../../../sandbox/texts/no/currency.json";
import { config } from "../config";
import { fill } from "./markup";
import { AS_TYPED, currency, MoneyHook, sumText, withCurrency } from "./money";
import { translate } from "./translation";

vi.mock("./translation", () => ({ translate: vi.fn() }));
const translated = vi.mocked(translate);

beforeEach(() => {
	Object.assign(config, { lang: "en", conversionRate: 1, currency: "€" });
	config.currencyTemplate = undefined;
	translated.mockReset();
});

test("the language says where the sign goes, unless the configuration does", async () => {
	// The rate may be a string; 12.5 * 2 reaches the table as "25", already written.
	config.conversionRate = "2";
	translated.mockResolvedValue("25 €");
	expect(await currency(12.5)).toBe("25 €");
	expect(translated).toHaveBeenCalledWith("currency.amount", {
		currency: "€",
		amount: "25",
	});
	// With a template the table is no longer asked, and a missing amount counts as 0.
	config.currencyTemplate = "{amount} {currency}";
	expect(await currency(undefined)).toBe("0 €");
});

test("what the user has typed reads as he typed it", async () => {
	config.conversionRate = "2";
	config.currencyTemplate = "{currency}{amount}";
	const t = Object.assign(() => "", { html: () => "" });
	expect(sumText(t, 12.5)).toBe("€25.00");
	// AS_TYPED replaces the configured rate of 2 by 1, so 12.5 keeps its value and only gets its
	// decimals.
	expect(sumText(t, 12.5, AS_TYPED)).toBe("€12.50");
	const element = document.createElement("span");
	await new MoneyHook(50, undefined, AS_TYPED).hook(element, "money");
	expect(element.textContent).toBe("€50");
});

test.each([
	["English", english.amount, ["€0", "€7.5", "€1000.00", "€1,000.00"]],
	[
		"Norwegian",
		norwegian.amount,
		["0\u00a0€", "7.5\u00a0€", "1000.00\u00a0€", "1,000.00\u00a0€"],
	],
	["no language", "", ["€0", "€7.5", "€1000.00", "€1,000.00"]],
])(
	"%s has the currency on its own side of what is written",
	(_, text, sums) => {
		// Stands in for a loaded table. With an empty text it returns nothing, and the sign is
		// then put in front of the amount.
		const t = Object.assign((_key: string, data = {}) => fill(text, data), {
			html: () => "",
		});
		// Amounts written already keep their form, so "1000.00" gets no comma; the sum is
		// formatted first and does.
		expect([
			...[0, 7.5, "1000.00"].map((amount) => withCurrency(t, amount)),
			sumText(t, 1000),
		]).toEqual(sums);
	},
);

test("the element shows the latest amount, whichever text arrives last", async () => {
	const element = document.createElement("span");
	const answers: ((text: string) => void)[] = [];
	// Holds each answer back until the test gives it, in the order in which the hooks asked.
	translated.mockImplementation(
		() => new Promise((resolve) => answers.push(resolve)),
	);
	const [first, second] = [new MoneyHook(1), new MoneyHook(2)];
	const drawn = [
		first.hook(element, "money"),
		second.hook(element, "money", first),
	];
	// The answer with markup goes through cleaning, which removes the listener and keeps the bold.
	answers[1]?.("<b onclick='x()'>2</b>");
	answers[0]?.("1");
	await Promise.all(drawn);
	expect(element.innerHTML).toBe("<b>2</b>");
});

test("an amount is readable without a language table", async () => {
	const element = document.createElement("span");
	// A failed table leads to the sign, a space and the amount instead of an empty element.
	translated.mockRejectedValue(new Error("no table"));
	await new MoneyHook(5).hook(element, "money");
	expect(element.textContent).toBe("€ 5");
});
