import { part } from "../frame/part";
import { redirect } from "../frame/reply";

/** Where people go on after a payment. */
const PAID: Record<string, string> = {
	success: "/success",
	error: "/error",
	canceled: "/cashier",
};

/** Addresses of the services that lead people back to the site. */
export default part({
	pages: {
		"GET /auth/deposit-callback/:state": ({ world, params }) =>
			redirect(
				`${world.site}/deposit-callback/${encodeURIComponent(params.state ?? "")}`,
			),
		"GET /payment/success/:id": ({ world, id }) =>
			redirect(`${world.site}/success/${id}`),
		"GET /payment/:state": ({ world, params }) =>
			redirect(world.site + (PAID[params.state ?? ""] ?? "/cashier")),
	},
});
