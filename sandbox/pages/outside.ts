import { part } from "../frame/part";
import { html } from "../frame/reply";
import { plain } from "../pictures/others";

/** Sites of others to which the product's links lead. */
export default part({
	pages: {
		"GET /outside/:site": ({ params }) => {
			const site = plain(params.site ?? "");
			return html(`<!doctype html><meta charset="utf-8"><title>${site}</title>
<p>Here the site behind “${site}” opens. Its address is a setting of the product.`);
		},
	},
});
