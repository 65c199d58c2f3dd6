import { endpoint, model, Resource } from "../lib/model";
import { config } from "../services/config";
import { type Translate, Translation } from "../services/texts/translation";

declare module "../services/config" {
	interface Configuration {
		/** Where the auth API answers when `authUrl` is not set. */
		host?: string;
	}
}

/** A country as the auth API lists it. */
@model()
@endpoint("countries", { root: config.authUrl ?? config.host ?? "/" })
@Translation("country")
export class Country extends Resource<AuthRecords> {
	declare t: Translate;

	/** The two-letter code, in capitals. */
	declare alpha2: string;
	/** The name as the server gives it: show `displayName`. */
	declare name: string;
	declare countryCallingCodes: string[];

	get displayName(): string {
		return this.t(this.alpha2, {}, this.name);
	}
}

declare global {
	/** The record classes of the auth API. */
	interface AuthRecords {
		Country: Country;
	}
}
