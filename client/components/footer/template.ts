/*
 * Draws the footer as a style sheet and one `contentinfo` element, from the state and helpers of
 * the component handed in. Small builders inside the function turn keys into pictures, links and
 * columns, so the lists of keys at the top decide what appears and in which order. `hasMoney`
 * chooses between two forms: with it come payment methods, licences and gambling warnings, without
 * it a logo that leads home.
 */
import { $, type Child } from "../../../kvw/source/lib/template";
import { socialLinks } from "../../services/social-links";
import type { Footer } from "./footer.component";
import { images } from "./links";
import css from "./style.css?inline";

const socials = ["fb", "twitter", "youtube"];
const columns = {
	about: ["home", "how-to-play"],
	help: ["support-center", "terms-of-service", "privacy-policy"],
};
const payments = ["visa", "mastercard", "neteller", "paysafecard", "skrill"];
const statistics = ["dravon"];
/**
 * Each key serves twice, for the picture and for the link around it.
 */
const licences = ["mga", "gambling-commision"];

export default (footer: Footer) => {
	const { hasMoney, isSignedIn, t } = footer;

	// The alternative text comes from the key's entry in `images`; a key without an entry gets
	// none instead of throwing.
	const picture = (key: string) =>
		$("img", {
			src: footer.image(key),
			alt: images[key]?.name,
			loading: "lazy",
		});
	/** A picture that leads to an outside page, as far as its address is known. */
	const outside = (key: string, link = key) => {
		// Picture and link can have different keys: `gaming-aware` finds its address under
		// `gambling-aware`.
		const href = footer.url(link);
		return href
			? $("a", { href, target: "_blank", rel: "noopener" }, [picture(key)])
			: picture(key);
	};

	const column = (name: string, items: readonly Child[]) =>
		$("section", { class: name }, [$("h2", {}, [t(name)]), ...items]);
	const mail = (name: string) => {
		// For `support` the heading is the text `support` and the address the text
		// `support-email`.
		const address = t(`${name}-email`);
		return column(name, [$("a", { href: `mailto:${address}` }, [address])]);
	};
	const provider = (label: string, pictures: readonly Child[]) =>
		$("div", { class: "provider" }, [$("span", {}, [t(label)]), ...pictures]);
	// 18 gives the mark "18+" and the text `must_be_18`, so another age needs a text named that
	// way.
	const age = (years: number) =>
		$("p", { class: "age" }, [
			$("b", {}, [`${years}+`]),
			t(`must_be_${years}`),
		]);

	return [
		$("style", {}, [css]),
		$("footer", { role: "contentinfo" }, [
			$("div", { class: "columns" }, [
				$("div", { class: "social" }, socialLinks(t, socials)),
				Object.entries(columns).map(([name, keys]) =>
					column(
						name,
						keys.map((key) => $("a", { href: footer.url(key) }, [t(key)])),
					),
				),
				mail("support"),
				mail("investor"),
			]),
			hasMoney &&
				$(
					"div",
					{ class: "payments" },
					payments.map((key) =>
						$("a", { href: isSignedIn ? "/cashier" : "/auth/login" }, [
							picture(key),
						]),
					),
				),
			$("p", { class: "texts" }, [
				$("b", {}, [t("description")]),
				" ",
				t("disclaimer_2"),
			]),
			$("div", { class: "providers" }, [
				provider("gameplay_by", [outside("orrin-logo")]),
				provider("stats_by", statistics.map(picture)),
				hasMoney &&
					provider(
						"licensed_by",
						licences.map((key) => outside(key)),
					),
			]),
			hasMoney
				? $("div", { key: "gambling", class: "gambling" }, [
						age(18),
						age(21),
						$("p", { class: "short" }, [t("gambling_may_be_addictive")]),
						$("p", { class: "verbose" }, [
							{
								"[innerHTML]": t.html("gambling_may_be_addictive_verbose"),
							},
						]),
						$("div", { class: "provider" }, [
							$("span", {}, [t("read_more_addiction")]),
							outside("gamtalk"),
							outside("gaming-aware", "gambling-aware"),
						]),
					])
				: $("a", { key: "logo", class: "logo", href: "/" }, [
						$("img", { src: footer.assetPath(footer.logo), alt: t("home") }),
					]),
		]),
	];
};
