/*
 * Follows links that name a tournament, by id or by invitation, to the address where it is
 * entered. The fake server tells the type, on which the choice of address depends.
 */
import "../../kvw/source/lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import "../../kvw/source/models";
import { server } from "../../kvw/source/lib/model/testing";
import "../navigation";
import { entryAddress } from "./invitation";

/**
 * Only the middle part is read, for its `sub`. Tokens carry no base64 padding, hence the
 * `replace`.
 */
const invitationTo = (id: number) =>
	`a.${btoa(JSON.stringify({ sub: id })).replace(/=+$/, "")}.c`;

const types: Record<string, string> = {
	1: "fantasy",
	2: "prediction",
	3: "pickem",
};

beforeEach(() => {
	server.requests.length = 0;
	server.reply = ({ url }) => {
		const id = /tournaments\/(\d+)/.exec(url)?.[1] ?? "";
		const type = types[id];
		// Id 4 has no type, so loading fails and `entryAddress` falls back to the builder's
		// address.
		if (!type) throw new Error("not found");
		return {
			tournament: { id: Number(id), type, matchCollectionId: 5 },
			matchCollection: { id: 5, seasonIds: [7] },
			seasons: [{ id: 7 }],
		};
	};
});

test.each([
	["1", "/participate/1/new/e30="],
	[invitationTo(1), `/participate/${invitationTo(1)}/new/e30=`],
	["2", "/predictions/7/2/new"],
	[invitationTo(2), "/predictions/7/2/new"],
	["3", "/pickem/3"],
	// The builder says that there is none.
	["4", "/participate/4/new/e30="],
	["no invitation", "/participate/no%20invitation/new/e30="],
])("a link that names %s leads to %s", async (share, address) => {
	expect(await entryAddress(share)).toBe(address);
});
