import { existsSync, readFileSync } from "node:fs";
import { createServer } from "node:http";
import { join } from "node:path";
import sirv from "sirv";
import { defaults } from "./settings.mjs";

/** What the README asks of every web server. */
const SECURITY = {
	"Content-Security-Policy": "frame-ancestors 'self'",
	"Referrer-Policy": "strict-origin",
	"Strict-Transport-Security": "max-age=31536000",
	"X-Content-Type-Options": "nosniff",
};

/** Built files have another name in each version. */
const FOR_EVER = "public, max-age=31536000, immutable";

/**
 * Serves a built site the way a web server in front of it does: its files as they are, the
 * website's page for every address of the app, and the static error page.
 *
 * @param {object} options
 * @param {string} options.folder the built site
 * @param {number} [options.port] a free one by default
 * @param {number} options.services port of the local services: a site that was built with the default
 *     settings is led to them, and to itself
 * @param {(html: string) => string} [options.page] changes a host page on its way out
 * @param {import("node:http").RequestListener} [options.first] may answer a request by itself
 */
export const serveSite = async ({
	folder,
	port = 0,
	services,
	page = (html) => html,
	first,
}) => {
	const files = sirv(folder, {
		dev: true,
		etag: true,
		gzip: true,
		setHeaders(response, pathname) {
			// The phone app's pages have another origin.
			response.setHeader("Access-Control-Allow-Origin", "*");
			response.setHeader(
				"Cache-Control",
				pathname.startsWith("/build/") ? FOR_EVER : "no-cache",
			);
		},
	});

	const url = () => {
		const address = server.address();
		return `http://localhost:${typeof address === "object" ? address?.port : port}`;
	};

	/** @param {import("node:http").ServerResponse} response @param {string} name @param {number} status */
	const send = (response, name, status) => {
		const file = join(folder, name);
		const isBuilt = existsSync(file);
		response.writeHead(isBuilt ? status : 503, {
			"Content-Type": "text/html; charset=utf-8",
			"Cache-Control": "no-cache",
		});
		if (!isBuilt) return response.end("The site is not built yet.");
		const { SERVICES_PORT, SITE_PORT } = defaults();
		const html = readFileSync(file, "utf8")
			.replaceAll(`localhost:${SERVICES_PORT}`, `localhost:${services}`)
			.replaceAll(`http://localhost:${SITE_PORT}`, url());
		return response.end(page(html));
	};

	const server = createServer((request, response) => {
		for (const [name, value] of Object.entries(SECURITY))
			response.setHeader(name, value);
		first?.(request, response);
		if (response.headersSent) return;
		const { url = "/", headers } = request;
		const [pathname = "/"] = url.split("?");
		if (pathname === "/") return send(response, "index.html", 200);
		if (/^\/\w+\.html$/.test(pathname)) return send(response, pathname, 200);
		// The social networks' sign-in is the auth server's, under the site's address.
		if (pathname.startsWith("/social/"))
			return response
				.writeHead(302, { Location: `http://localhost:${services}${url}` })
				.end();
		return files(request, response, () => {
			const isFile =
				/^\/(build|assets)\//.test(pathname) ||
				!headers.accept?.includes("text/html");
			if (isFile) send(response, "assets/nginx/404.html", 404);
			else send(response, "index.html", 200);
		});
	});
	await new Promise((resolve, reject) => {
		server.once("error", reject);
		server.listen(port, "localhost", () => resolve(undefined));
	});
	return {
		url: url(),
		close() {
			server.close();
			server.closeAllConnections();
		},
	};
};
