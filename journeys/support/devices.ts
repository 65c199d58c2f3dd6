/** What `test.use` takes for a phone held upright. Journeys go through a wide window otherwise. */
export const phone = {
	viewport: { width: 390, height: 844 },
	hasTouch: true,
	isMobile: true,
};
