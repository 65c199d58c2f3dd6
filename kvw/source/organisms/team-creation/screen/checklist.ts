/*
 * Draws the conditions that a line-up has to meet, each with a tick or an exclamation mark.
 * `itemsOf` chooses those that apply to the tournament and the context, and has each worked out
 * from the builder's state as an `Item`, which `checklist` turns into markup. Nothing is stored
 * here, so each render shows how things stand at that moment.
 */
import { $, type VNode } from "../../../lib/template";
import type { BuilderState } from "../state";

/** Something that a line-up needs before it can be entered. */
interface Item {
	/**
	 * Used as the key of the list item and as its class, so it must be unique within the list.
	 */
	name: string;
	isMissing: boolean;
	text: string;
	/** What to do about it. */
	hints: readonly (string | false | undefined)[];
}

/**
 * The bench counts here too: with all places filled the item stays unfulfilled until the bench is
 * sufficient. Without a line-up it is unfulfilled as well.
 */
const players = (builder: BuilderState): Item => ({
	name: "players",
	isMissing:
		!builder.requiredPlayers ||
		!builder.fantasyPlayerCollection?.hasEnoughBench,
	text: builder.t("required_players", {
		current: builder.currentPlayers,
		max: builder.maxPlayers,
	}),
	hints: [builder.t("need_more_players")],
});

function budget(builder: BuilderState): Item {
	const { overBudget, sport, t, usedBudget = 0 } = builder;
	// Horses are priced in full amounts, which a figure in millions would not fit.
	const used =
		sport === "horses"
			? builder.displayBudget(usedBudget)
			: usedBudget.toFixed(1);
	// Where prices are those of one round, what is spent is set against what is available;
	// otherwise only the rest is told.
	const text =
		builder.tournament?.priceContext === "gameweek"
			? t("budget", {
					current: used,
					max: builder.displayBudget(builder.availableBudget),
				})
			: t("remaining_budget", {
					remaining: builder.displayBudget(builder.remainingBudget),
				});
	const hints = [t("over_budget")];
	return { name: "budget", isMissing: overBudget, text, hints };
}

function captaincy({ captaincyFilled, t, tournament }: BuilderState): Item {
	const isPair = (tournament?.captains ?? 0) > 1;
	return {
		name: "captains",
		isMissing: !captaincyFilled,
		text: t(isPair ? "captain_and_vice_captain" : "captain"),
		hints: [t(isPair ? "need_captains" : "need_captain")],
	};
}

function formation(builder: BuilderState): Item {
	const { fantasyPlayerCollection: lineUp, sport, t } = builder;
	const { exceedingPosition, maxPlayers, missingPosition } = lineUp ?? {};
	const about = (position: string) => ({
		position: t(`${sport}_${position}_full`),
	});
	// A position with a limit of exactly 1 gets the singular text, one with a limit of 2 the
	// other.
	const isOne = sport === "cc_ski" && maxPlayers?.[missingPosition ?? ""] === 1;
	return {
		name: "formation",
		isMissing: Boolean(
			missingPosition || exceedingPosition || builder.reducedFormations,
		),
		text: t("legal_formation"),
		hints: [
			missingPosition &&
				t(
					isOne ? "missing_position_singular" : "missing_position",
					about(missingPosition),
				),
			exceedingPosition && t("too_many_position", about(exceedingPosition)),
		],
	};
}

/**
 * Using up the limit is fine: with 1 remaining, 1 transfer passes and 2 don't.
 */
const transfers = (
	{ t, transferCount: count }: BuilderState,
	remaining: number,
): Item => ({
	name: "transfers",
	isMissing: remaining < count,
	text: t("transfer_total_limit", { remaining, count }),
	hints: [t("excessive_transfers")],
});

function itemsOf(builder: BuilderState): Item[] {
	const {
		captains,
		maxTransfersTotal = null,
		stages,
	} = builder.tournament ?? {};
	const items = [players(builder), budget(builder)];
	if (captains) items.push(captaincy(builder));
	if (builder.sport !== "golf") items.push(formation(builder));
	// Stages take precedence and count for new entries too, while a limit in total matters only
	// when an entry is changed. A limit of 0 is still a limit and gets its item; only null, or a
	// missing value, means none.
	if (stages) items.push(transfers(builder, builder.remainingTransferStage));
	else if (maxTransfersTotal !== null && builder.context === "edit")
		items.push(transfers(builder, builder.remainingTransferTotal));
	return items;
}

/** What the line-up has, and what it still needs. */
export const checklist = (builder: BuilderState): VNode =>
	$(
		"ul",
		{ class: "checklist" },
		itemsOf(builder).map(({ hints, isMissing, name, text }) =>
			$(
				"li",
				{
					key: name,
					class: [name, { danger: isMissing, focus: builder.missingInFocus }],
				},
				[
					$("span", { class: "status" }, [
						isMissing ? "!" : $("kv-icon", { name: "ui--tick" }),
					]),
					$("span", { class: "text" }, [
						text,
						isMissing && hints.map((hint) => hint && $("small", {}, [hint])),
					]),
				],
			),
		),
	);
