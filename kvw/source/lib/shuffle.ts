/** A copy of the list in random order, every order equally likely. */
export function shuffle<T>(list: readonly T[]): T[] {
	const left = [...list];
	const shuffled: T[] = [];
	while (left.length > 0) {
		const chosen = Math.floor(Math.random() * left.length);
		shuffled.push(...left.splice(chosen, 1));
	}
	return shuffled;
}
