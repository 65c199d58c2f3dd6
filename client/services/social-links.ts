import "../../kvw/source/atoms/icons/icons";
import { $, type VNode } from "../../kvw/source/lib/template";
import type { Translate } from "../../kvw/source/services/texts/translation";

/** The brand's pages in social networks. The element's texts hold their addresses and names. */
export const socialLinks = (
	t: Translate,
	networks: readonly string[],
): VNode[] =>
	networks.map((name) =>
		$(
			"a",
			{
				href: t(`social.${name}`),
				target: "_blank",
				rel: "noopener",
				"aria-label": t(`networks.${name}`),
			},
			[$("kv-icon", { name: `social--${name}` })],
		),
	);
