import type { Resource } from "../../lib/model";

/** Whether the server has done it. If not, its dialog stays as it is, and the buttons there ask again. */
export async function moderate(
	record: Resource | undefined,
	action: string,
	parameters?: object,
): Promise<boolean> {
	if (!record || record.$isSubmitting) return false;
	try {
		await record.post(action, parameters);
		return true;
	} catch (error) {
		console.warn(error);
		return false;
	}
}
