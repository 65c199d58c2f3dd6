import { Token } from "../lib/token";
import { config } from "./config";
import emitter from "./emitter";
import { localStore } from "./storage";

/** What a login token says about its user. The servers check it; here it only decides what is shown. */
export interface LoginPayload {
	/** The user's id in the auth API. */
	id: number;
	role: string;
	username: string;
	email: string;
	/** End and start of its validity, in seconds. */
	exp: number;
	iat: number;
	/** The user should check the stored personal data. */
	confirmDetails?: boolean;
}

/** The user of a token; none for a guest and for a token that can't be read. */
export function payload(token = config.token): LoginPayload | undefined {
	const data = Token.decodeJwt(token);
	return Object.keys(data).length
		? (data as unknown as LoginPayload)
		: undefined;
}

/**
 * Makes an answer's token the one that is used and stored from now on. An answer without one has
 * signed nobody in.
 */
export function adopt(answer: { token: string; refreshToken?: string }): void {
	if (!answer.token) throw new TypeError("The answer holds no login token");
	config.token = answer.token;
	localStore.setItem("kvToken", answer.token);
	if (answer.refreshToken)
		localStore.setItem("refreshToken", answer.refreshToken);
	else localStore.removeItem("refreshToken");
	emitter.emit("token:adopted");
}
