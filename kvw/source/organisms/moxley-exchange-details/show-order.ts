import { e } from "../../lib/e";
import { OddsExchange } from "../../models/betting";
import { modal } from "../../services/overlays/modal";
import { notifyFailure } from "../../services/overlays/notify";
import "./moxley-exchange-details";

/** Opens an order of the exchange, by its id or that of its pool. The title is followed by its book. */
export async function showOrder(
	id: number | string,
	title: string,
): Promise<void> {
	try {
		const data = await OddsExchange.load(id, { $reload: true });
		const header = `${title} #${data.books?.[0]?.id}`;
		const view = e("kv-moxley-exchange-details", { data, oddsExchange: id });
		modal(view, { header });
	} catch (error) {
		await notifyFailure(error);
	}
}
