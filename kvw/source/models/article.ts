type Text = string | { rendered?: string };

interface Picture {
	source_url?: string;
	media_details?: { sizes?: { thumbnail?: { source_url?: string } } };
}

/** A post or page as the content site sends it. */
export interface ArticleData {
	title?: Text;
	excerpt?: Text;
	content?: Text;
	lang?: string;
	/** The texts in other languages, by language code. */
	langs?: Record<string, { title: string; excerpt: string; content: string }>;
	_embedded?: { "wp:featuredmedia"?: Picture[] };
	[field: string]: unknown;
}

const textOf = (text: Text) =>
	typeof text === "string" ? text : (text?.rendered ?? "");

/** A post or page of the content site in one language. */
export class Article {
	declare id: number;
	declare slug: string | undefined;
	declare date: string | undefined;
	/** The id of the item above it; 0 for one at the top. */
	declare parent: number | undefined;
	declare title: string | undefined;
	declare excerpt: string | undefined;
	declare content: string | undefined;
	declare featured_media_url: string | undefined;
	declare featured_media_thumbnail: string | undefined;

	constructor(data: ArticleData, language = "en") {
		Object.assign(this, data);
		if ("title" in data)
			this.title =
				(data.title as { rendered?: string } | undefined)?.rendered ??
				(data.title as string);
		if ("excerpt" in data) this.excerpt = textOf(data.excerpt as Text);
		if ("content" in data) this.content = textOf(data.content as Text);

		const picture = data._embedded?.["wp:featuredmedia"]?.[0];
		if (picture) {
			this.featured_media_url = picture.source_url;
			const thumbnail = picture.media_details?.sizes?.thumbnail;
			if (thumbnail) this.featured_media_thumbnail = thumbnail.source_url;
		}

		const texts =
			data.lang && data.langs?.[language === "no" ? "nb" : language];
		if (texts) {
			this.title = texts.title;
			this.excerpt = texts.excerpt;
			this.content = texts.content;
		}
	}
}
