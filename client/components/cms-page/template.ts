/*
 * Draws a page's title and text by way of the loading task, and nothing but the style until a slug
 * or number names one.
 */
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import { articleText, articleToCome } from "../../services/articles";
import type { CmsPage } from "./cms-page.component";
import css from "./style.css?inline";

export default (element: CmsPage) => {
	const { isNamed, page, text } = element;
	// Reads page instead of the task's answer, which may be empty while an earlier article still
	// stands.
	const content = () =>
		page &&
		$("article", {}, [
			$("h1", { class: "title" }, [{ "[innerHTML]": page.title ?? "" }]),
			articleText(page),
		]);
	return [
		$("style", {}, [css]),
		isNamed && show(text, content, { waiting: articleToCome }),
	];
};
