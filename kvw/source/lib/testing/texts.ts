import { config } from "../../services/config";
import { locale } from "../../services/translation";

/** Gives the page English texts without a server: by namespace, then by key. */
export async function useTexts(table: object): Promise<void> {
	// Without the address of a server no texts are asked for.
	config.root ??= location.origin;
	const json = new Blob([JSON.stringify(table)], { type: "application/json" });
	await locale("en", URL.createObjectURL(json));
}
