import {
	authorization,
	readAnswer,
	request,
} from "../services/network/request";

/** A file's name as a header's value, which can't hold letters outside Latin-1. */
export const headerName = (name: string): string =>
	name.replace(/[^\x20-\x7e\xa0-\xff]+/g, encodeURIComponent);

/**
 * Posts a file, with no headers but the given ones and the login. Only one status is a success; a
 * failure holds the answer's `status` and all that the server says of it.
 */
export async function upload(
	address: string,
	body: BodyInit,
	success: number,
	headers: Record<string, string> = {},
): Promise<object> {
	const response = await request(address, {
		method: "POST",
		headers: {
			Accept: "application/json",
			...headers,
			Authorization: authorization(),
		},
		body,
	});
	const { status } = response;
	const answer = await readAnswer(response, { isWrite: true }).catch(
		(error: Error) => {
			throw Object.assign(error, { status });
		},
	);
	if (status !== success)
		throw Object.assign(new Error(`${status}`), answer, { status });
	return answer;
}
