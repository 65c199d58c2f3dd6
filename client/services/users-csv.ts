import { config } from "../../kvw/source/services/config";
import {
	authorization,
	queryify,
	readJson,
	refusal,
	request,
} from "../../kvw/source/services/network/request";

/** The users that the same query lists, as the auth API writes them into a file. */
export async function usersAsCsv(query: object): Promise<Blob> {
	const address = `${config.authUrl ?? ""}/users/csv?${queryify(query)}`;
	const response = await request(address, {
		headers: { Accept: "text/csv", Authorization: authorization() },
		cache: "no-store",
	});
	if (!response.ok) throw refusal(response, await readJson(response));
	return response.blob();
}
