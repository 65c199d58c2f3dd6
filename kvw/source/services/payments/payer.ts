import type { TransactionRequest } from "../../models/tillora/transaction-request";
import { config } from "../config";

/** A user's personal data, as the auth API has them. */
export interface Payer {
	country?: string;
	firstName?: string;
	lastName?: string;
	email?: string;
	locale?: string;
	address?: string;
	city?: string;
	postCode?: string;
	dateOfBirth?: string;
	phoneCountryCode?: string | number | null;
	phoneNumber?: string | number | null;
}

/** Where the payment provider leads back to: the attributes of both wizards. */
export interface ReturnAddresses {
	successUrl?: string | undefined;
	errorUrl?: string | undefined;
	cancelUrl?: string | undefined;
}

/** What a request tells the provider of the payer. Hosts may give the data as JSON text. */
export function payerFields(
	userData: unknown,
	{ successUrl, errorUrl, cancelUrl }: ReturnAddresses,
): Partial<TransactionRequest> {
	const data = typeof userData === "string" ? JSON.parse(userData) : userData;
	const payer: Payer = data ?? {};
	const { country, firstName, lastName, email, address } = payer;
	const { city, postCode, dateOfBirth, locale } = payer;
	const fallback = config.paymentFallbackUrl ?? config.baseUrl;
	return {
		country,
		firstName,
		lastName,
		email,
		address,
		city,
		postCode,
		dateOfBirth,
		language: locale,
		phoneNumber: `${payer.phoneCountryCode ?? ""}${payer.phoneNumber ?? ""}`,
		successUrl: successUrl ?? `${fallback}/success`,
		errorUrl: errorUrl ?? `${fallback}/error`,
		cancelUrl: cancelUrl ?? `${fallback}/canceled`,
	};
}
