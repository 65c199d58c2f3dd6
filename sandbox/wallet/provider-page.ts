import type { Call } from "../frame/call";
import { SECOND } from "../frame/clock";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import { html, type Reply, redirect } from "../frame/reply";
import { plain } from "../pictures/others";
import { advance, isOpen } from "./payments";
import type { TransactionRequest } from "./transaction-requests";

/** What a provider asks of the payer, as it stands in the wallet's request. */
const PAYER = [
	"firstName",
	"lastName",
	"email",
	"phoneNumber",
	"dateOfBirth",
	"address",
	"postCode",
	"city",
	"country",
	"language",
];

/** The provider's page of one payment. */
export const pageOf = ({ headers }: Call, { id }: TransactionRequest): string =>
	`http://${headers.host}/pay/${id}`;

/** The form that brings the payer to the provider's page. */
export function formFor(
	{ id, amount }: TransactionRequest,
	payer: Record<string, unknown>,
): [name: string, value: string][] {
	return [
		["reference", String(id)],
		["amount", amount.toFixed(2)],
		...PAYER.map((name): [string, string] => [name, String(payer[name] ?? "")]),
	];
}

type Way = "success" | "error" | "cancel";

const WAYS: Partial<Record<TransactionRequest["status"], Way>> = {
	approved: "success",
	canceled: "cancel",
};

/** What the buttons do. A payment reported later is made, but the wallet hears of it after the return. */
const RESULTS: Record<
	string,
	(call: Call, request: TransactionRequest) => Way
> = {
	success({ world }, request) {
		advance(world, request, "approved");
		return "success";
	},
	later({ world }, request) {
		request.$paidAt = world.clock.now() + 10 * SECOND;
		return "success";
	},
	error({ world }, request) {
		advance(world, request, "declined");
		return "error";
	},
	cancel({ world }, request) {
		advance(world, request, "canceled");
		return "cancel";
	},
};

/** Nobody pays twice: neither by going back nor by pressing again. */
const isDone = (request: TransactionRequest): boolean =>
	!isOpen(request) || request.$paidAt !== undefined;

/** The address that the request has brought along, with the request's id where the site reads one. */
function wayBack({ world }: Call, request: TransactionRequest, way: Way) {
	const cashier = `${world.site}/cashier/financial`;
	const given = request.$ways?.[way] ?? cashier;
	const isAddress = URL.canParse(given) && /^https?:/.test(given);
	const url = new URL(isAddress ? given : cashier);
	const isCashier = url.pathname === "/cashier/financial";
	if (isCashier && way !== "cancel") {
		url.searchParams.set("id", String(request.id));
	}
	if (/^(\/payment)?\/success$/.test(url.pathname)) {
		url.pathname += `/${request.id}`;
	}
	return url.href;
}

const need = ({ world, id }: Call): TransactionRequest =>
	world.wallet.transactionRequests.need(id);

/** Where a payment that is done leads, however often one asks. */
const wayOn = (call: Call, request: TransactionRequest): string => {
	const isPaid = isOpen(request);
	const way = WAYS[request.status] ?? (isPaid ? "success" : "error");
	return wayBack(call, request, way);
};

function show(call: Call): Reply {
	const request = need(call);
	const { wallet } = call.world;
	const name = wallet.providers.get(request.providerId)?.name ?? "Payment";
	const verb = request.operation === "withdraw" ? "Receive" : "Pay";
	const fields = (request.$form ?? [])
		.map(([key, value]) => `<dt>${plain(key)}<dd>${plain(value) || "–"}`)
		.join("\n");
	const choice = `<p>A provider's page would stand here: choose how the payment ends.</p>
<form method="post" action="/pay/${request.id}/result">
	<button name="result" value="success">Success</button>
	<button name="result" value="later">Success, reported ten seconds later</button>
	<button name="result" value="error">Error</button>
	<button name="result" value="cancel">Cancel</button>
</form>`;
	const end = `<p>This payment is over. Nothing more will be charged.</p>
<p><a href="${plain(wayOn(call, request))}">Back to the shop</a></p>`;
	const page = html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${plain(name)}</title>
<style>
	body { font: 16px/1.5 system-ui, sans-serif; max-width: 28rem; margin: 2rem auto; padding: 0 1rem; color: #17251f; background: #eef2ef }
	h1 { font-size: 1.5rem }
	dl { display: grid; grid-template-columns: auto 1fr; gap: .25rem 1rem; background: #fff; border-radius: 10px; padding: 1rem 1.25rem }
	dt { color: #56665e }
	dd { margin: 0; overflow-wrap: anywhere }
	form { display: grid; gap: .75rem }
	button { font: inherit; font-weight: 600; min-height: 44px; border: 1px solid #0b5c3f; border-radius: 8px; background: #fff; color: #0b5c3f; cursor: pointer }
	button:first-child { background: #0b5c3f; color: #fff }
</style>
<h1>${plain(name)}</h1>
<p>${verb} ${request.amount.toFixed(2)}</p>
${fields && `<dl>${fields}</dl>`}
${isDone(request) ? end : choice}
</html>`);
	// Whoever comes back sees what has become of the payment.
	page.headers["Cache-Control"] = "no-store";
	return page;
}

export default part({
	pages: {
		"GET /pay/:id": show,
		/** Keeps what was sent: then the page can be opened, and opened again, by its address. */
		"POST /pay/:id": async (call) => {
			const request = need(call);
			const form = await call.form();
			request.$form = [...form].map(([name, value]) => [name, String(value)]);
			return redirect(`/pay/${request.id}`);
		},
		"POST /pay/:id/result": (call) => {
			const request = need(call);
			if (isDone(request)) return redirect(wayOn(call, request));
			const finish =
				RESULTS[String(call.body.result)] ?? refuse("payment.unknown_result");
			return redirect(wayBack(call, request, finish(call, request)));
		},
	},
	tick(world, { now }) {
		for (const request of world.wallet.transactionRequests) {
			const { $paidAt = Number.POSITIVE_INFINITY } = request;
			if ($paidAt <= now && isOpen(request))
				advance(world, request, "approved");
		}
	},
});
