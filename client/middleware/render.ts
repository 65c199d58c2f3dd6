import type { ComponentElement } from "../../kvw/source/lib/component";
import emitter from "../../kvw/source/services/emitter";
import { skipSecond } from "../../kvw/source/services/page/double-click";
import { navigate } from "../../kvw/source/services/router/navigation";
import { enterPage } from "../services/enter-page";
import type { Handler, Request } from "../services/url-router";

declare module "../services/url-router" {
	interface Request {
		/** Shows a page with what this address says. */
		render?(page: PageFactory): void;
		/** The query as text, for the page. */
		query?: string;
	}
}

/** What a page's module exports: makes the page's element. */
export type PageFactory = () => ComponentElement;

/** A page's class, which knows the parameters of its pattern. */
export type PageClass = typeof ComponentElement & { parameters?: string[] };

/**
 * The one element of each page. A page that deletes its own entry begins anew at its next visit.
 */
export const views = new Map<PageFactory, ComponentElement>();

/** What stands in the host page's place for pages: at first the `view-port` placeholder. */
let occupant: Element | null = null;

function show(page: PageFactory, request: Request): void {
	const { isReturn, params, query, samePage } = request;
	occupant ??= document.querySelector("view-port");
	const element = views.get(page) ?? page();
	if (samePage && element === occupant) return;
	const { attributes, parameters = [] } = element.constructor as PageClass;
	for (const name of attributes.keys()) element.removeAttribute(name);
	const gone = Object.fromEntries(parameters.map((name) => [name, undefined]));
	Object.assign(element, gone, params, { query });
	if (element !== occupant) {
		if (!isReturn) scrollTo({ top: 0, behavior: "instant" });
		const isFirst = occupant?.localName === "view-port";
		occupant?.replaceWith(element);
		skipSecond(element);
		// What had the focus has mostly gone with the page before.
		if (!isFirst && document.activeElement === document.body) enterPage();
	}
	occupant = element;
	views.set(page, element);
	element.changed?.(new Map());
	element.render();
}

/** Lets the request's route show a page, and tells the rest of the app where we are going. */
const render: Handler = (request, next) => {
	request.query = request.querystring;
	request.render = (page) => show(page, request);
	// An address that was overtaken while it waited is not where we are going.
	if (!request.signal.aborted) {
		navigate(request.path);
		emitter.emit("route:changed", request);
	}
	next();
};

export default render;
