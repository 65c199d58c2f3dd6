import type { IncomingHttpHeaders } from "node:http";
import type { Account, Role } from "../auth/accounts";
import { type LoginToken, validToken } from "../auth/sessions";
import type { WhiteLabel } from "../game/white-labels";
import type { Query } from "./query";
import { readQuery } from "./query";
import type { Api, Row } from "./records";
import { refuse } from "./refusal";
import type { Params } from "./route";
import type { Answer, World } from "./world";

export interface Request {
	method: string;
	path: string;
	query: string;
	headers: IncomingHttpHeaders;
	bytes: Buffer;
	ip: string;
}

export type Body = Record<string, unknown>;

/** One request, who asks, and what the answer needs. */
export class Call {
	readonly world: World;
	readonly method: string;
	readonly path: string;
	readonly params: Params;
	readonly query: Query;
	readonly headers: IncomingHttpHeaders;
	readonly bytes: Buffer;
	/** The caller's network address. */
	readonly ip: string;
	readonly api: Api | undefined;
	/** The brand that asks; the first one where none is named. */
	readonly whiteLabel: WhiteLabel;
	/** The asking user's account, absent for a guest. */
	readonly account: Account | undefined;
	readonly token: LoginToken | undefined;
	#body: Body | undefined;

	constructor(world: World, request: Request, params: Params, api?: Api) {
		this.world = world;
		this.method = request.method;
		this.path = request.path;
		this.headers = request.headers;
		this.bytes = request.bytes;
		this.ip = request.ip;
		this.query = readQuery(request.query);
		this.params = params;
		this.api = api;
		const [, brand, token] = (request.headers.authorization ?? "").split(" ");
		this.whiteLabel = brandNamed(world, brand);
		this.token = validToken(world, token);
		this.account = world.auth.accounts.get(this.token?.id);
	}

	/** The number in the path. */
	get id(): number {
		return Number(this.params.id);
	}

	/** The JSON or form that was sent; an empty record when there is none. */
	get body(): Body {
		this.#body ??= readBody(this.headers["content-type"] ?? "", this.bytes);
		return this.#body;
	}

	/** The form that was sent, with its files. */
	form(): Promise<FormData> {
		const type = this.headers["content-type"] ?? "";
		return new Response(new Uint8Array(this.bytes), {
			headers: { "Content-Type": type },
		})
			.formData()
			.catch(() => refuse("request.unreadable", {}, 400));
	}

	/** The asking user in the game API, absent for a guest. */
	get user(): Row<"game", "users"> | undefined {
		return (
			this.account && this.world.game.users.where("uid", this.account.id)[0]
		);
	}

	/** The asking user in the game API; a guest is refused. */
	signedIn(): Row<"game", "users"> {
		return this.user ?? refuse("user.not_logged_in", {}, 401);
	}

	/** The asking user in the wallet; a guest is refused. */
	payer(): Row<"wallet", "users"> {
		const uid = this.signedIn().uid;
		return (
			this.world.wallet.users.where("uid", uid)[0] ??
			refuse("user.not_found", {}, 404)
		);
	}

	is(...roles: Role[]): boolean {
		return this.account !== undefined && roles.includes(this.account.role);
	}

	/** Refuses guests and everybody whose role is not among these. */
	only(...roles: Role[]): void {
		this.signedIn();
		if (!this.is(...roles)) refuse("user.not_allowed", {}, 403);
	}

	/** A query value as text; one that was emptied counts as absent. */
	text(name: string): string | undefined {
		const value = this.query[name];
		return typeof value === "string" && value !== "" ? value : undefined;
	}

	number(name: string): number | undefined {
		const value = this.text(name);
		const number = value === undefined ? Number.NaN : Number(value);
		return Number.isFinite(number) ? number : undefined;
	}

	flag(name: string): boolean {
		return this.text(name) === "true";
	}

	/** `name[]=a&name[]=b`, and a lone `name=a`. */
	list(name: string): string[] {
		return [this.query[name] ?? []]
			.flat()
			.filter((value) => typeof value === "string" && value !== "") as string[];
	}

	/** `name[key]=value` */
	map(name: string): Record<string, string> {
		const value = this.query[name];
		return typeof value === "object" && !Array.isArray(value)
			? (value as Record<string, string>)
			: {};
	}

	/** One page of a list; `page` counts from 0. */
	page<T>(rows: readonly T[], size: number): T[] {
		const start = Math.max(0, this.number("page") ?? 0) * size;
		return rows.slice(start, start + size);
	}

	/** The answer with every record that its records name by a foreign key. */
	named(answer: Answer, without?: string[]): Answer {
		return this.world.named(this.api ?? "game", answer, without);
	}
}

function brandNamed(world: World, name: string | undefined): WhiteLabel {
	const brands = world.game.whiteLabels;
	const brand = brands.find((one) => one.name === name) ?? brands.all()[0];
	if (!brand) throw new Error("the sample data have no white label");
	return brand;
}

function readBody(type: string, bytes: Buffer): Body {
	if (type.startsWith("application/x-www-form-urlencoded")) {
		return Object.fromEntries(new URLSearchParams(bytes.toString()));
	}
	if (type.startsWith("multipart/") || !bytes.length) return {};
	try {
		const body = JSON.parse(bytes.toString());
		return typeof body === "object" && body !== null ? body : {};
	} catch {
		return refuse("request.unreadable", {}, 400);
	}
}
