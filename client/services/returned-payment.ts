/** The payment that a provider has led back with, to the cashier or the page of its result. */
export function returnedPayment(): number | undefined {
	const address = location.pathname + location.search;
	const [, id] = /(?:\/success\/|[?&]id=)(\d+)$/.exec(address) ?? [];
	return Number(id) || undefined;
}
