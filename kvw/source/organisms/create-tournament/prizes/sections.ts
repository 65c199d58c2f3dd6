/*
 * Draws the parts of the form that deal with the buy-in, the prize pool, the sharing out of money,
 * the jackpot and other prizes. Each exported function takes the form and returns what to draw
 * from its present state. Plain figures are written straight into the tournament, while choices
 * with consequences go through methods of Prizes, which also redraw. Both sides share one
 * tournament that is changed in place, so the preview of the payouts has to be told when a figure
 * changes.
 */
import "../../../atoms/button/button";
import "../../../atoms/form-control/form-control";
import "../../../molecules/prize-distribution/prize-distribution";
import { isHandedIn } from "../../../lib/keyboard";
import { $, type Child } from "../../../lib/template";
import { money as amount } from "../../../services/texts/money";
import type { Draft, JackpotPrize } from "../draft";
import { field } from "../field";
import { limits } from "../figures";
import { type Figure, numberField } from "../number-field";
import { radios } from "../radios";
import type { Prizes } from "./prizes";
import { namedPrizes, ratios } from "./terms";

/** A number that changes what can be won. */
const number = (form: Prizes, label: string, figure: Figure): Child =>
	numberField(form.t, form.t(label), {
		...figure,
		// The figure has to be stored first, since the preview is drawn from the tournament.
		take: (value) => {
			figure.take(value);
			form.renderPreview();
		},
	});

const sum = (label: string, value: number): Child =>
	$("span", { class: "sum" }, [label, " ", $("b", {}, [amount(value)])]);

/** The buy-in with what comes on top of it. */
export function buyIn(form: Prizes): Child {
	// There is nothing to draw until the tournament is there.
	const { rakeType, t, tournament } = form;
	if (!tournament) return undefined;
	const isSubtractive = rakeType === "subtractive";
	return [
		field(
			t("buyIn"),
			$("kv-form-control", {
				name: "buy_in",
				type: "number",
				icon: form.financial || undefined,
				min: form._minBuyIn,
				max: form._maxBuyIn,
				disabled: tournament.freeroll,
				renderHash: form.renderHash(tournament),
				"[value]": tournament.buyIn,
				"(valueChanged)": ({ value }) => {
					// Takes the amount as it is typed, without bounds of its own. The change event
					// then leads to setBuyIn, which clamps it, rounds it to two decimals and
					// redraws: with bounds of 2 and 50, a 1 becomes 2.
					tournament.buyIn = Number(value);
				},
				"(change)": ({ target }) =>
					form.setBuyIn((target as HTMLInputElement).value),
			}),
			{
				hint: $("span", { class: "sums" }, [
					!isSubtractive && sum(t("rake"), tournament.rakeDynamic),
					sum(t("total"), tournament.totalCost),
					isSubtractive && sum(t("profit"), tournament.rakeSubtractive),
				]),
			},
		),
		isSubtractive && [
			number(form, "subtractive_rake", {
				...limits.subtractiveRake,
				name: "subtractive_rake",
				value: tournament.subtractiveRake,
				take: (value) => {
					tournament.subtractiveRake = value;
				},
			}),
			number(form, "gpp_coverage", {
				...limits.gppCoverage,
				name: "gpp_coverage",
				value: tournament.gppCoverage ?? 100,
				// The 100 that stands for an unset coverage is merely shown; the tournament gets a
				// value once somebody types one.
				take: (value) => {
					tournament.gppCoverage = value;
				},
			}),
		],
	];
}

// --- the jackpot -------------------------------------------------------------------------------

const columns = ["paid_places", "rows_to_win", "percentage", "remove"];

/**
 * The button hands over the prize object itself, because removeJackpotPrize compares by identity.
 * A copy would remove nothing, while two lines with the same numbers can still be told apart. The
 * cells follow the order of columns.
 */
const jackpotRow = (form: Prizes, prize: JackpotPrize, index: number) =>
	$("tr", {}, [
		$("td", {}, [index + 1]),
		$("td", {}, [prize.count]),
		$("td", {}, [`${prize.percentage}%`]),
		$("td", {}, [
			$(
				"kv-button",
				{
					bordered: true,
					danger: true,
					"(click)": () => form.removeJackpotPrize(prize),
				},
				[form.t("remove_prize")],
			),
		]),
	]);

/** The lines of the jackpot. */
export function jackpot(form: Prizes): Child {
	// The fields write into next, the prize being prepared, and addJackpotPrize stores a copy of
	// it. Without that copy, further typing would change the line just added.
	const { jackpotDefaultPrize: next, jackpotPrizes, t, tournament } = form;
	const isOfRows = tournament?.type === "pickem";
	// The name of the field stays the same whatever is counted; the label alone tells rows from
	// points.
	const part = (name: "count" | "percentage", field: string, label = field) =>
		number(form, label, {
			name: field,
			min: 1,
			max: 100,
			value: next[name],
			take: (value) => {
				next[name] = value;
			},
		});
	return [
		part("count", "rows-to-win", isOfRows ? "rows-to-win" : "points-to-win"),
		part("percentage", "prize-percentage"),
		$("div", { class: "field" }, [
			$(
				"kv-button",
				{
					primary: true,
					disabled: form.addPickemDisabled,
					"(click)": () => form.addJackpotPrize(next),
				},
				[t("create_prize_row")],
			),
		]),
		jackpotPrizes.length > 0 &&
			$("table", { class: "jackpot" }, [
				$("thead", {}, [
					$(
						"tr",
						{},
						columns.map((name) =>
							$("th", { scope: "col" }, [t(`${tournament?.type}_${name}`)]),
						),
					),
				]),
				$(
					"tbody",
					{},
					jackpotPrizes.map((prize, index) => jackpotRow(form, prize, index)),
				),
			]),
	];
}

// --- other prizes than money -------------------------------------------------------------------

const fixedPrize = (
	form: Prizes,
	prizes: readonly string[],
	index: number,
): Child =>
	$("li", { key: index }, [
		$("div", { class: "fixed-prize" }, [
			$("kv-form-control", {
				type: "text",
				"aria-label": `${form.t("prize_game")} ${index + 1}`,
				"[value]": prizes[index],
				"(valueChanged)": ({ value }) => form.setPrize(index, String(value)),
				// It asks for the next prize, and would send the form.
				"(keydown)": (event) => {
					// Has to come before checkTab and doesn't depend on isHandedIn, so that no
					// Enter in this field sends the form.
					if (event.key === "Enter") event.preventDefault();
					if (isHandedIn(event)) form.checkTab(event);
				},
			}),
			index === prizes.length - 1 &&
				$("kv-button", { danger: true, "(click)": () => form.removePrize() }, [
					form.t("remove"),
				]),
		]),
	]);

/**
 * Rows are keyed by their place. That works because prizes are added and removed at the end, so
 * the others keep their key and their field.
 */
function prizeList(form: Prizes, tournament: Draft): Child {
	const { t } = form;
	const prizes = tournament.prizes ?? [];
	return [
		field(
			t("prizes_short"),
			$("kv-form-control", {
				name: "prizes_short",
				type: "text",
				"[value]": tournament.prizesShort ?? "",
				"(valueChanged)": ({ value }) => {
					// Doesn't touch the hint below, which asks for named prizes: a list of blank
					// rows counts as empty there.
					tournament.prizesShort = String(value);
				},
			}),
			// These words alone are no prize.
			{ hint: !namedPrizes(tournament).length && t("missing.things") },
		),
		$("div", { class: "field" }, [
			$("kv-button", { primary: true, "(click)": () => form.addPrize() }, [
				t("add_prize"),
			]),
		]),
		prizes.length > 0 &&
			$(
				"ol",
				{ class: "fixed-prizes" },
				prizes.map((_, index) => fixedPrize(form, prizes, index)),
			),
	];
}

const prizeTypes = { money: "money_game", prizes: "prize_game" } as const;

/** Money or other prizes, and the list of these. */
export function fixedPrizes(form: Prizes): Child {
	// Switching to money hides the list but keeps what was typed, so switching back shows it
	// again. It is finishPrizes that empties it.
	const { prizeType, t, tournament } = form;
	return [
		radios(t("prize_type"), {
			items: ["money", "prizes"] as const,
			chosen: prizeType,
			text: (type) => t(prizeTypes[type]),
			choose: (type) => form.setPrizeType(type),
			hint: t("hint_prize-type"),
		}),
		prizeType === "prizes" && tournament && prizeList(form, tournament),
	];
}

// --- money -------------------------------------------------------------------------------------

function satellite(form: Prizes, tournament: Draft): Child {
	return [
		field(
			form.t("satellite_tournament"),
			$("kv-form-control", {
				name: "satellite_tournament",
				type: "number",
				"[value]": tournament.satelliteTournament,
				"(valueChanged)": ({ value }) => {
					// An empty field, a 0 or something that is no number means no target. The cost
					// isn't loaded here but on the change event, and shows up in the closed field
					// below.
					tournament.satelliteTournament = Number(value) || undefined;
				},
				"(change)": ({ target }) =>
					void form.satelliteTournamentChanged(
						(target as HTMLInputElement).value,
					),
			}),
		),
		field(
			form.t("satellite_cost"),
			$("kv-form-control", {
				class: "ignore-disabled-styles",
				name: "satellite_cost",
				type: "number",
				disabled: true,
				"[value]": tournament.satelliteCost || 0,
			}),
		),
	];
}

/**
 * Draws one field at most: the ratio for the normal distribution outside a head-to-head, or the
 * limit of a jackpot for money that is no pick'em. A ratio that isn't on offer, such as 25, leaves
 * all the choices unchecked.
 */
function shares(form: Prizes, tournament: Draft): Child {
	const { headToHead, t } = form;
	const { prizeDistributionType: type } = tournament;
	if (type === "normal" && !headToHead)
		return radios(t("prizeRatio"), {
			items: ratios,
			chosen: ratios.find((one) => one === tournament.prizeDistributionRatio),
			text: (ratio) => `${ratio}%`,
			choose: (ratio) => form.setDistributionRatio(ratio),
			hint: t("hint_prize-ratio"),
		});
	return (
		form.hasJackpotLimit &&
		number(form, "jackpot_limit", {
			...limits.jackpotLimit,
			name: "jackpot_limit",
			disabled: form.jackpotPrizes.length > 1,
			value: tournament.jackpotLimit,
			// Builds a list with a single prize from the first line and the new count, so { count:
			// 1, percentage: 40 } and a 7 give 7 at 40%. Any further lines would be lost, which is
			// why the field is closed when there are several.
			take: (value) => form.setJackpotLimit(value),
		})
	);
}

/** How the money is shared out, with the preview. */
export function money(form: Prizes): Child {
	const { financial, headToHead, previewPayouts, t, tournament } = form;
	if (!tournament) return undefined;
	// The choice of a distribution needs a currency and more than a head-to-head, but the fields
	// below follow the type that is set, even where the choice isn't drawn.
	const { prizeDistributionType: type } = tournament;
	return [
		financial &&
			!headToHead &&
			radios(t("prizeDistribution"), {
				items: form.distributions,
				chosen: type ?? undefined,
				text: t,
				choose: (distribution) => form.setDistribution(distribution),
				hint: t("hint_prize-dist"),
			}),
		shares(form, tournament),
		type === "satellite" && satellite(form, tournament),
		$("div", { class: "field" }, [
			$(
				"kv-button",
				{
					primary: true,
					"aria-expanded": String(previewPayouts),
					"(click)": () => {
						// Turns round the state that was drawn. The preview exists only while this
						// is true, and renderPreview does nothing without it.
						form.previewPayouts = !previewPayouts;
					},
				},
				[t("preview_payouts")],
			),
		]),
		previewPayouts &&
			$("kv-prize-distribution", {
				tournament,
				financial,
				preview: true,
				renderHash: form.renderHash(tournament),
			}),
	];
}

/** Where the money comes from. */
export function prizePool(form: Prizes): Child {
	// Who isn't an operator is offered the free entry alone, and sees it unchecked as long as the
	// tournament is neither free nor guaranteed.
	const { prizePoolType, t, tournament } = form;
	return [
		radios(t("prizePool.title"), {
			items: form.prizePoolTypes,
			chosen: prizePoolType,
			text: (type) => t(`prizePool.${type}`),
			// Assigning form.prizePoolType wouldn't be enough: for a free entry this method also
			// sets the buy-in to 0 and allows one team per user.
			choose: (type) => form.setPrizePoolType(type),
		}),
		tournament &&
			prizePoolType !== "buyIn" &&
			number(
				form,
				prizePoolType === "freeroll" ? "freerollPrize" : "guaranteed",
				{
					...limits.guaranteedPrizePoolAmount,
					name: "guaranteed_prize_pool_amount",
					value: tournament.guaranteedPrizePoolAmount,
					take: (value) => {
						// One amount serves the guaranteed pool and the free entry, so it survives
						// a switch between them; choosing the buy-in sets it to 0.
						tournament.guaranteedPrizePoolAmount = value;
					},
				},
			),
	];
}
