import type { Match } from "../../../kvw/source/services/router";
import type { Request } from "../../services/url-router";

type Step = Partial<Pick<Request, "isReplacing" | "isReturn">>;

/**
 * The way back from the next address, as the browser's history has it. A page that has only changed its
 * parameters stays where it is. Who comes back to what was left behind begins anew there.
 */
export function wayBack(
	way: readonly Match[],
	next: Match,
	{ isReplacing, isReturn }: Step,
): Match[] {
	const isAt = (index: number) => way.at(index)?.name === next.name;
	const isBack = isReturn && isAt(-2);
	if (isReturn && !isBack && !isAt(-1)) return [next];
	const before = isBack || isReplacing ? way.slice(0, -1) : way;
	const isSame = before.at(-1)?.name === next.name;
	return [...(isSame ? before.slice(0, -1) : before), next];
}
