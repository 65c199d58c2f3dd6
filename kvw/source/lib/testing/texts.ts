import { config } from "../../services/config";
import { locale, translate } from "../../services/texts/translation";
import { frames } from "./place";

/** Gives the page English texts without a server: by namespace, then by key. */
export async function useTexts(table: object): Promise<void> {
	// Without the address of a server no texts are asked for.
	config.root ??= location.origin;
	const mark = crypto.randomUUID();
	const json = new Blob([JSON.stringify({ ...table, mark })], {
		type: "application/json",
	});
	await locale("en", URL.createObjectURL(json));
	// The copy that another test has stored may be there first, or the refusal of a server without texts.
	while ((await translate("mark").catch(() => "")) !== mark) await frames(1);
}
