import { road } from "../../kvw/source/services/walkthrough/road";

/**
 * The app's guided tour: from the lobby to the first team. The items of the check list are spoken of
 * without being pointed at.
 */
const clientTourSteps = road({
	welcome: { isCovered: true },
	parts: {
		".save_team": 9,
		".saved_teams": 10,
		".checklist-required_players": 14,
		".checklist-budget": 15,
		".checklist-captain_and_vice_captain": 16,
		".checklist-legal_formation": 17,
		".balance": 11,
	},
	lobby: "/tournaments",
});

export default clientTourSteps;
