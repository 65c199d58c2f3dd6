import { existsSync, readFileSync } from "node:fs";
import { createServer } from "node:http";
import { join } from "node:path";
import sirv from "sirv";
import { defaults } from "./settings.mjs";

/**
 * Serves a built site the way a web server in front of it does: its files as they are, the
 * website's page for every address of the app, and the static error pages.
 *
 * @param {object} options
 * @param {string} options.folder the built site
 * @param {number} options.port 0 takes a free one
 * @param {(html: string) => string} [options.page] changes a host page on its way out
 * @param {import("node:http").RequestListener} [options.first] may answer a request by itself
 * @returns {Promise<import("node:http").Server>}
 */
export const serveSite = ({ folder, port, page = (html) => html, first }) => {
	const files = sirv(folder, {
		dev: true,
		etag: true,
		// The phone app's pages have another origin.
		setHeaders: (response) =>
			response.setHeader("Access-Control-Allow-Origin", "*"),
	});

	/** @param {import("node:http").ServerResponse} response @param {string} name @param {number} status */
	const send = (response, name, status) => {
		const file = join(folder, name);
		response.writeHead(existsSync(file) ? status : 503, {
			"Content-Type": "text/html; charset=utf-8",
			"Cache-Control": "no-cache",
		});
		response.end(
			existsSync(file)
				? page(readFileSync(file, "utf8"))
				: "The site is not built yet.",
		);
	};

	const server = createServer((request, response) => {
		first?.(request, response);
		if (response.writableEnded || response.headersSent) return;
		const [pathname = "/"] = (request.url ?? "/").split("?");
		if (pathname === "/" || pathname === "/index.html")
			return send(response, "index.html", 200);
		if (pathname === "/phone.html") return send(response, "phone.html", 200);
		files(request, response, () => {
			const isFile =
				/^\/(build|assets)\//.test(pathname) ||
				!request.headers.accept?.includes("text/html");
			if (isFile) send(response, "assets/nginx/404.html", 404);
			else send(response, "index.html", 200);
		});
	});
	return new Promise((resolve, reject) => {
		server.once("error", reject);
		server.listen(port, "localhost", () => resolve(server));
	});
};

/**
 * Leads a host page that was built with the default settings to local services at another port.
 * @param {string} html @param {number} port
 */
export const localPages = (html, port) =>
	html.replaceAll(`localhost:${defaults().SERVICES_PORT}`, `localhost:${port}`);
