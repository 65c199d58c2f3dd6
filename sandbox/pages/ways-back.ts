import { part } from "../frame/part";
import { redirect } from "../frame/reply";

/** Addresses of the services that lead people back to the site. */
export default part({
	pages: {
		"GET /auth/deposit-callback/:state": ({ world, params }) =>
			redirect(
				`${world.site}/deposit-callback/${encodeURIComponent(params.state ?? "")}`,
			),
	},
});
