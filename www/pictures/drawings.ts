import calendar from "@phosphor-icons/core/assets/duotone/calendar-dots-duotone.svg?raw";
import devices from "@phosphor-icons/core/assets/duotone/devices-duotone.svg?raw";
import friends from "@phosphor-icons/core/assets/duotone/users-three-duotone.svg?raw";

/** Pitch green, with the light parts in saffron. */
const inColour = (drawing: string): string =>
	drawing
		.replace('fill="currentColor"', 'fill="#0f4c39"')
		.replace('opacity="0.2"', 'fill="#ff8a1f"');

/** The lines of a cricket ground from above, for the colour behind them. */
const ground = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 900" fill="none" stroke="#fff" stroke-opacity=".09" stroke-width="5">
	<ellipse cx="1340" cy="470" rx="960" ry="640" stroke-opacity=".05"/>
	<ellipse cx="1340" cy="470" rx="470" ry="360" stroke-dasharray="26 30"/>
</svg>`;

export const drawings = {
	"lumora/calendar.svg": inColour(calendar),
	"lumora/friends_playing.svg": inColour(friends),
	"lumora/devices.svg": inColour(devices),
	"lumora/ground.svg": ground,
};
