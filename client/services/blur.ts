/**
 * Blurs the page behind a dialog until the dialog begins to close. Then no filter stays, not even one of
 * 0 px: what is fixed to the window would scroll with the page.
 */
export function blurBehind<D extends HTMLElement>(dialog: D): D {
	const main = document.querySelector("main");
	main?.style.setProperty("filter", "blur(2px)");
	dialog.addEventListener(
		"closing:modal",
		() => main?.style.removeProperty("filter"),
		{ once: true },
	);
	return dialog;
}
