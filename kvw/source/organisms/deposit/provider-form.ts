import { request } from "../../services/network/request";

/** What the wallet has the payer bring along to the provider. */
export interface ProviderForm {
	url: string;
	fields: readonly [name: string, value: string][];
}

/**
 * Sends the form from the phone app, which the provider's page must not replace: it opens in a window
 * of its own.
 */
export async function postDirectly({
	url,
	fields,
}: ProviderForm): Promise<void> {
	const body = new FormData();
	for (const [name, value] of fields) body.append(name, value);
	const response = await request(url, { method: "POST", body });
	window.open(response.url, "_blank", "noopener");
}
