import "../../kvw/source/atoms/icons/icons";
import { $, type Child } from "../../kvw/source/lib/template";
import { pageAddress } from "../../kvw/source/services/network/protocol";
import type { Translate } from "../../kvw/source/services/texts/translation";

/** The brand's pages in social networks. The element's texts hold their addresses and names. */
export const socialLinks = (
	t: Translate,
	networks: readonly string[],
): Child[] =>
	networks.map((name) => {
		const href = pageAddress(t(`social.${name}`));
		return (
			href !== undefined &&
			$(
				"a",
				{
					href,
					target: "_blank",
					rel: "noopener",
					"aria-label": t(`networks.${name}`),
				},
				[$("kv-icon", { name: `social--${name}` })],
			)
		);
	});
