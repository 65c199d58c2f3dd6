import { road } from "../walkthrough/road";

/** The guided tour of widgets in a host's page: from the lobby to the first team. */
const widgetTourSteps = road({
	parts: { ".ask_coach": 9, ".save_team": 10, ".saved_teams": 11 },
	lobby: "#!/tournaments",
});

export default widgetTourSteps;
