/*
 * Draws a dropdown with the present language in its header and a button for each code on offer,
 * the present one marked.
 */
import { $ } from "../../lib/template";
import { localeName } from "../../services/texts/language";
import type { Lang } from "./lang";
import css from "./style.css?inline";

export default (lang: Lang) => {
	// Without a code there is no flag, rather than one with "undefined" in its name.
	const flag = (code?: string) =>
		code &&
		$("kv-icon", { class: "default-col medium", name: lang.iconName(code) });
	return [
		$("style", {}, [css]),
		$("kv-dropdown", {}, [
			$("div", { slot: "header", class: "lang" }, [
				flag(lang.locale),
				$("span", { class: "lang-text" }, [lang.locale]),
			]),
			$("div", { class: "items-wrap" }, [
				(lang.locales ?? []).map((code) =>
					$(
						"button",
						{
							class: ["item plain", { selected: code === lang.locale }],
							type: "button",
							value: code,
							title: localeName(code),
							"aria-current": code === lang.locale && "true",
							"(click)": () => {
								// Setting the code is enough: `localeChange` loads the texts and
								// restores the former code if that fails.
								lang.locale = code;
							},
						},
						[flag(code), $("span", { class: "lang-text" }, [code])],
					),
				),
			]),
		]),
	];
};
