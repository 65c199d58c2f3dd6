import "../../../kvw/source/atoms/icons/icons";
import { $, type VNode } from "../../../kvw/source/lib/template";
import type { Article } from "../../../kvw/source/models/article";
import { ROUTER } from "../../../kvw/source/services/router";
import dates from "../../../kvw/source/services/texts/dates";
import type { Translate } from "../../../kvw/source/services/texts/translation";
import { socialLinks } from "../../services/social-links";

/** A picture, or the shape of one. */
const picture = (address?: string): VNode =>
	address
		? $("img", {
				key: address,
				src: address,
				alt: "",
				width: 350,
				height: 300,
				loading: "lazy",
			})
		: $("div", { key: "none", class: "placeholder" }, [
				$("kv-icon", { name: "ui--original-info" }),
			]);

/** A post that leads to its page; `post-card.css` dresses it. */
export function postCard(post: Article): VNode {
	const { date, excerpt, featured_media_url, id, slug, title = "" } = post;
	// One date feeds both the day and the month: 2024-02-29T12:00:00 gives "29" and, in English,
	// "Feb".
	const day = dates(date);
	// Title and excerpt go in as HTML, so an entity such as &#8217; shows as an apostrophe. An
	// empty excerpt adds no element.
	return $("li", { key: id, class: "card post" }, [
		picture(featured_media_url),
		$("time", { datetime: date }, [
			$("b", {}, [day.format("DD")]),
			day.format("MMM"),
		]),
		$("h3", {}, [
			$("a", { href: ROUTER.link("blog-post", { slug }) }, [
				{ "[innerHTML]": title },
			]),
		]),
		excerpt && $("div", { class: "excerpt" }, [{ "[innerHTML]": excerpt }]),
	]);
}

/** The shape of posts that are on their way. */
export const postsToCome = (): VNode =>
	$(
		"ul",
		{ class: "posts", "aria-busy": "true" },
		["first", "second"].map((key) =>
			$("li", { key, class: "card post", "aria-hidden": "true" }, [
				$("div", { class: "placeholder" }),
				$("h3", {}, [$("span", { class: "skeleton" }, ["A title to come"])]),
			]),
		),
	);

/** Where else one can read the brand's news. */
export const followUs = (t: Translate, networks: readonly string[]): VNode =>
	$("section", { class: "follow" }, [
		$("h2", { class: "section-title" }, [t("follow_us")]),
		socialLinks(t, networks),
	]);
