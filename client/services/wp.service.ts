import type { ArticleData } from "../../kvw/source/models/article";
import { config } from "../../kvw/source/services/config";
import { writeQuery } from "../../kvw/source/services/network/query";
import { readJson, request } from "../../kvw/source/services/network/request";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/** Host name of the editors' site. */
		cmsHost?: string;
	}
}

export interface Category {
	id: number;
	slug: string;
	name: string;
	/** Of its posts. */
	count: number;
}

// A site on one's own machine has no certificate, and neither has its content.
const scheme = location.protocol === "http:" ? "http" : "https";
const base = `${scheme}://${config.cmsHost}/${config.whiteLabel}/wp-json/wp/v2/`;

const encode = (text: unknown) =>
	encodeURIComponent(String(text)).replace(
		/[!'()*]/g,
		(mark) => `%${mark.charCodeAt(0).toString(16).toUpperCase()}`,
	);

/** This site wants the items of a list numbered, as the fields of a record. */
const numbered = (params: object): object =>
	JSON.parse(
		JSON.stringify(params, (_, value) =>
			Array.isArray(value) ? { ...value } : value,
		),
	);

/** What the site says, be it what was asked for or its error object: `items` and `item` tell. */
const read = async <T>(path: string, params: object = {}): Promise<T> =>
	readJson<T>(
		await request(`${base}${path}?${writeQuery(numbered(params), encode)}`),
	);

/** Reads the editors' site, which knows nothing of users. */
export default {
	pages: (params?: object) => read<ArticleData[]>("pages", params),
	page: (id: number) => read<ArticleData>(`pages/${id}`),
	posts: (params?: object) => read<ArticleData[]>("posts", params),
	archive: (params?: object) => read<ArticleData[]>("posts", params),
	post: (id: number) => read<ArticleData>(`posts/${id}`),
	articles: (params?: object) => read<ArticleData[]>("articles", params),
	categories: () => read<Category[]>("categories"),
};
