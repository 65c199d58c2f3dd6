/*
 * Draws a post with a link back to the blog, and beside it the cards of other posts. The two parts
 * hang on separate tasks, `found` and `more`, so the article can be read before the others are
 * there.
 */
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import { ROUTER } from "../../../kvw/source/services/router";
import {
	article,
	articleHeading,
	articleText,
	articleToCome,
} from "../../services/articles";
import { heading } from "../../services/heading";
import { followUs, postCard } from "../blog/post-card";
import type { BlogPostPage } from "./blog-post.page";
import css from "./style.css?inline";

const networks = ["fb", "instgram", "twitter"];

export default (page: BlogPostPage) => {
	const { found, more, post, t } = page;
	// A hidden heading stands in until there is a post, whose own heading then takes over. The
	// cards beside it get an empty excerpt, which makes `postCard` leave that part out.
	return [
		$("style", {}, [css]),
		$("nav", {}, [
			$("a", { href: ROUTER.link("blog") }, [
				$("kv-icon", { name: "ui--arrow_left" }),
				t("all_posts"),
			]),
		]),
		!post && heading(page, t("@header.routes.blog-post"), { isHidden: true }),
		$("div", { class: "columns" }, [
			$("article", { "data-start": "" }, [
				show(
					found,
					() =>
						post && [
							articleHeading(page, post),
							articleText(post),
							followUs(t, networks),
						],
					{ waiting: articleToCome },
				),
			]),
			show(
				more,
				(posts) =>
					posts.length > 0 &&
					$("aside", {}, [
						$("h2", { class: "section-title" }, [t("more-articles")]),
						$(
							"ul",
							{ class: "posts" },
							posts.map((item) => postCard({ ...article(item), excerpt: "" })),
						),
					]),
				{ waiting: () => false },
			),
		]),
	];
};
