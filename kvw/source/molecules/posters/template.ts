import { $ } from "../../lib/template";
import type { Banner } from "../../models/banner";
import { protocolOf } from "../../services/network/protocol";
import type { Posters } from "./posters";
import css from "./style.css?inline";

/** A banner leads into the app or to another site, and nowhere else. */
const safeAddress = (url = ""): string | undefined =>
	/^https?:$/.test(protocolOf(url, location.href) ?? "") ? url : undefined;

const poster = (banner: Banner, index: number) => {
	const image = banner.attachment?.image;
	return $(
		"kv-link",
		{
			key: banner.id,
			class: "poster",
			href: safeAddress(banner.url),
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
