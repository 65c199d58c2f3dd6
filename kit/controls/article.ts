/*
 * Shows an article with the elements that its styles have to cope with, among them headings, a
 * lead, a link, a figure, a list, a quote and a table. Both style sheets come in as text through
 * `?inline` and go to `inShadow` with the markup.
 */
import base from "../../kvw/source/look/base.css?inline";
import prose from "../../kvw/source/look/prose.css?inline";
import type { Control } from "../control";
import { inShadow } from "../shadow";

/**
 * `prose` follows `base`, so its rules win where both are equally specific.
 */
export default {
	title: "Article",
	examples: {
		"All that it may hold": inShadow(
			base + prose,
			`<article class="prose">
				<h1>Five forwards nobody has picked yet</h1>
				<p class="lead">Prices move on Thursday. Until then these five cost less than they will bring.</p>
				<p>Points come from minutes first, goals second. So look at who starts, not at who scored last week. <a href="#points">How points are counted</a> takes two minutes to read.</p>
				<figure><img src="/uploads/assets/1" alt=""><figcaption>Ostermere trained behind closed doors on Wednesday.</figcaption></figure>
				<h2>Where to save</h2>
				<ul><li>A second goalkeeper: 5.4M is enough.</li><li>Defenders of the away side, whose clean sheets are rare.</li></ul>
				<blockquote>Pay for minutes, hope for goals.</blockquote>
				<h3>Prices</h3>
				<table><tr><th>Player</th><th>Price</th></tr><tr><td>Hartenbrecht</td><td>7.2M</td></tr></table>
				<p>Whoever has transfers left should keep one for the double round.</p>
			</article>`,
		),
	},
} satisfies Control;
