/**
 * Begins a load once for all that ask for it in one moment: a page that is shown again gets its place
 * in the window and its new address together.
 */
export function together(load: () => unknown): () => void {
	let isDue = false;
	return () => {
		if (isDue) return;
		isDue = true;
		queueMicrotask(() => {
			isDue = false;
			load();
		});
	};
}
