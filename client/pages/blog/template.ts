/*
 * Lays out the blog with its navigation, two archives and the posts of the chosen month. The
 * children report a choice through events, the page's methods turn it into new state and a
 * request, and the next render hands category, year and month back to the children.
 */
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import "../../components/blog-navigation/blog-navigation.component";
import "../../components/posts-archive/posts-archive.component";
import { article } from "../../services/articles";
import { heading } from "../../services/heading";
import type { BlogPage } from "./blog.page";
import { followUs, postCard, postsToCome } from "./post-card";
import css from "./style.css?inline";

const networks = ["fb", "twitter"];

export default (page: BlogPage) => {
	const { category, isEmpty, month, posts, t, year } = page;
	// Called twice, for the bar and for the side column, so that each place gets a node of its
	// own.
	const archive = () =>
		$("kv-posts-archive", {
			year,
			month,
			"(dateChange)": (event) => page.turnTo(event),
			"(noPosts)": () => page.showNone(),
		});
	const none = () =>
		$("div", { class: "empty" }, [
			$("kv-icon", { name: "ui--no-team" }),
			$("h2", { class: "title" }, [t("no_posts.header")]),
			$("p", {}, [t("no_posts.body")]),
		]);
	// `isEmpty` is asked before the task, which was cleared and has no list to show then.
	// Placeholders wait until both category and month are known.
	return [
		$("style", {}, [css]),
		heading(page, t("@header.routes.blog"), { isHidden: true }),
		$("div", { class: "bar" }, [
			$("kv-blog-navigation", {
				category,
				"(categoryChanged)": (event) => page.choose(event),
			}),
			archive(),
		]),
		$("div", { class: "columns" }, [
			$("div", { class: "main", "data-start": "" }, [
				isEmpty
					? none()
					: show(
							posts,
							(all) =>
								all.length
									? $(
											"ul",
											{ class: "posts" },
											all.map((item) => postCard(article(item))),
										)
									: none(),
							{ waiting: () => page.isChosen && postsToCome() },
						),
			]),
			$("aside", {}, [followUs(t, networks), archive()]),
		]),
	];
};
