/*
 * Draws the banners as links in a carousel, and an empty box in their place while they load.
 */
import { $ } from "../../lib/template";
import type { Banner } from "../../models/banner";
import { pageAddress } from "../../services/network/protocol";
import type { Posters } from "./posters";
import css from "./style.css?inline";

/**
 * `next` in the element finds a link by its position, so each banner must give exactly one, in
 * order. Labels count from 1.
 */
const poster = (banner: Banner, index: number) => {
	const image = banner.attachment?.image;
	return $(
		"kv-link",
		{
			key: banner.id,
			class: "poster",
			href: pageAddress(banner.url),
			target: banner.target === "true" ? "_blank" : undefined,
			label: `banner${index + 1}`,
			"data-index": index,
		},
		[image && $("img", { src: image, alt: `Banner ${index + 1}` })],
	);
};

export default ({ banners, isLoading }: Posters) => [
	$("style", {}, [css]),
	isLoading && $("div", { class: "place" }),
	banners.length > 0 &&
		$("div", { class: "posters active" }, [
			$("kv-carousel", { duration: 1000, disabled: true }, banners.map(poster)),
		]),
];
