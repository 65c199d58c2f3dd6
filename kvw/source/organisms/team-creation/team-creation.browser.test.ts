import { beforeEach, expect, test } from "vitest";
import { params } from "../../services/track-transfers";
import {
	build,
	change,
	entryAnswer,
	lineUp,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

beforeEach(serve);

test("smoke", async () => {
	const builder = await build(tournamentAnswer());
	expect(builder.failure).toBeUndefined();
	list(builder);
	pick(builder, 101, 102, 103, 104, 105);
	expect(lineUp(builder)).toEqual({ f: [101, 102, 103, 104, 105] });
	expect(builder.remainingBudget).toBe(1);
	builder.setCaptain(
		builder.fantasyPlayerCollection?.fantasyPlayers[3]?.id ?? 0,
	);
	expect(lineUp(builder)).toEqual({ f: [101, 102, 103, 105], c: 104 });
	expect(builder.cantSubmit).toBe(false);
});

test("edit smoke", async () => {
	const builder = await change(entryAnswer());
	expect(builder.failure).toBeUndefined();
	expect(builder.remainingBudget).toBe(1);
	expect(builder.cantSubmit).toBe(true);
	list(builder);
	pick(builder, 102);
	expect(builder.remainingBudget).toBe(8.5);
	pick(builder, 112, 103, 113);
	expect(params()).toEqual({
		transfers: [
			[102, 112],
			[103, 113],
		],
		internal: {},
	});
	expect(builder.cantSubmit).toBe(false);
});
