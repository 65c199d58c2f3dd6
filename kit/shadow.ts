/** An example within a shadow root, as elements use the shared style sheets. */
export const inShadow = (css: string, markup: string) => () => {
	const box = document.createElement("div");
	box.attachShadow({
		mode: "open",
	}).innerHTML = `<style>${css}</style>${markup}`;
	return box;
};
