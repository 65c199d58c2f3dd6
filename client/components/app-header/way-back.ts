import type { Match } from "../../../kvw/source/services/router";
import type { Request } from "../../services/url-router";

type Step = Partial<Pick<Request, "isReplacing" | "isReturn" | "samePage">>;

/**
 * The way back from the next address, as the browser's history has it. A page that has only changed its
 * own address stays where it is. Who comes back to what was left behind begins anew there.
 */
export function wayBack(
	way: readonly Match[],
	next: Match,
	{ isReplacing, isReturn, samePage }: Step,
): Match[] {
	const isAt = (index: number) => way.at(index)?.name === next.name;
	const isBack = isReturn && isAt(-2);
	if (isReturn && !isBack && !isAt(-1) && !samePage) return [next];
	const isInPlace = isBack || isReplacing || samePage;
	const before = isInPlace ? way.slice(0, -1) : way;
	const isSame = before.at(-1)?.name === next.name;
	return [...(isSame ? before.slice(0, -1) : before), next];
}
