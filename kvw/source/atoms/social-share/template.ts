/*
 * Draws one button for each network; a press hands the address and the team, and for the second
 * network also the text, to the element's own share method.
 */
import { $, type VNode } from "../../lib/template";
import type { SocialShare } from "./social-share";
import css from "./style.css?inline";

export default (share: SocialShare) => {
	const { share_text, share_url, t, team } = share;
	// The button holds nothing but an icon, so the translated `name` is what names it to assistive
	// technology.
	const button = (name: string, icon: string, press: () => void): VNode =>
		$(
			"button",
			{
				type: "button",
				class: "plain social-share-button",
				"aria-label": t(name),
				"(click)": press,
			},
			[$("kv-icon", { class: "share-btn", name: icon })],
		);
	return [
		$("style", {}, [css]),
		button("facebook", "social--facebook_share", () =>
			share.share_fb(share_url, team),
		),
		button("twitter", "social--twitter_share", () =>
			share.share_twiiter(share_text, share_url, team),
		),
	];
};
