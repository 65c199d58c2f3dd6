const find = (): HTMLElement | null =>
	document.querySelector("kv-footer") ?? document.querySelector("[kv-footer]");

/** Hides and shows the website's footer, for pages that need the whole height. */
export default {
	get footer(): HTMLElement | null {
		return find();
	},

	get hidden(): boolean {
		return find()?.style.display === "none";
	},

	show(): void {
		if (this.hidden) find()?.style.setProperty("display", "flex");
	},

	hide(): void {
		find()?.style.setProperty("display", "none");
	},
};
