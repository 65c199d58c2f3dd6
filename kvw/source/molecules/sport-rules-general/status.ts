/** The classes of a number of points. */
export const status = (value: number | string | undefined) => ({
	positive: Number(value) > 0,
	negative: Number(value) < 0,
});
