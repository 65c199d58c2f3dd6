/*
 * Tells whether a parsed file has the shape of a recording, before anything plays it. Small checks
 * of single values are combined by isList, has and either into larger ones, up to the one that
 * isRecording runs as a type guard. The value itself is only read.
 */
import type { Recording } from "./recording";

type Check = (value: unknown) => boolean;

const isText: Check = (value) => typeof value === "string";
const isNumber: Check = (value) => typeof value === "number";
const isAny: Check = () => true;

const isList =
	(check: Check): Check =>
	(value) =>
		Array.isArray(value) && value.every(check);

/**
 * Fields not named here are ignored. A missing one reaches its check as undefined, so isMissing
 * makes a field optional.
 */
const has =
	(fields: Record<string, Check>): Check =>
	(value) =>
		typeof value === "object" &&
		value !== null &&
		Object.entries(fields).every(([name, check]) =>
			check((value as Record<string, unknown>)[name]),
		);

const either =
	(...checks: Check[]): Check =>
	(value) =>
		checks.some((check) => check(value));

const isMissing: Check = (value) => value === undefined || value === null;

/**
 * The call to has stands inside the function because isNode names itself, and would not be
 * initialised yet outside it.
 */
const isNode: Check = (value) =>
	has({
		id: isNumber,
		name: isText,
		attrs: either(isMissing, isList(has({ name: isText, value: isText }))),
		shadow: either(isMissing, isNode),
		content: either(isText, isList(isNode)),
	})(value);

const isPlace = has({ x: isAny, y: isAny });

/** What each kind of change brings along. */
const values: Record<string, Check> = {
	attributes: either(isMissing, isText),
	characterData: isText,
	childList: has({ added: isList(isNode), removed: isList(isAny) }),
	move: isPlace,
	pointerdown: isPlace,
	pointerup: isPlace,
	keydown: isText,
	keyup: isText,
};

/**
 * Type and value must fit as a pair: a text passes for keydown, but not for move.
 */
const isChange: Check = (value) =>
	either(
		...Object.entries(values).map(([kind, check]) =>
			has({ type: (type) => type === kind, value: check }),
		),
	)(value);

const size = { width: isNumber, height: isNumber };

const check = has({
	tree: isNode,
	// The list is checked first, so length is read from an array. A batch may be empty, the list
	// of batches may not.
	changes: (value) =>
		isList(has({ time: isNumber, changes: isList(isChange) }))(value) &&
		(value as unknown[]).length > 0,
	...size,
	document: has(size),
});

/** Whether this can be played: files may hold anything. */
export const isRecording = (value: unknown): value is Recording => check(value);
