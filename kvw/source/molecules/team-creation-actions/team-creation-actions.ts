import type { SportName } from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { WhiteLabel } from "../../models/white-label";
import { config } from "../../services/config";
import { SmallTask } from "../../services/loading/task";
import { prompt } from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import template from "./template";

/** Sports whose matches the quiz has no questions about. */
const QUIZLESS_SPORTS: readonly SportName[] = [
	"cricket",
	"cycling",
	"golf",
	"horses",
	"hockey",
	"cc_ski",
	"biathlon",
	"curling",
	"ski_jump",
];
const QUIZLESS_VARIANTS: readonly SportName[] = ["cycling_vm", "rugby_union"];
const QUIZLESS_BRAND = "velmara";

/** Brands that explain auto-fill beside its button. */
const EXPLAINING_BRANDS: readonly unknown[] = ["sorvint"];

/**
 * The tools above the line-up in the making. The builder does what they ask for. Others find a tool by
 * its class: "reset", "save_team", "saved_teams", "autocomplete", "ask_coach".
 *
 * @attr {FantasyTeam} team the entry; a stored one gets back its line-up instead of losing it
 * @attr {FantasyPlayerCollection} collection the line-up; a brand may ask for some picks before auto-fill
 * @attr {Tournament} tournament decides whether there is a quiz
 * @attr {Boolean} filling auto-fill is at work
 * @fires team-creation-action:reset
 * @fires team-creation-action:revert
 * @fires team-creation-action:saveTeam
 * @fires team-creation-action:showSavedTeams
 * @fires team-creation-action:sendAutocomplete
 * @fires team-creation-action:toggleQuizzard
 */
@Component("kv")
@Template(template)
@Translation("team_creation_actions")
@Attribute("team", FantasyTeam)
@Attribute("collection", FantasyPlayerCollection)
@Attribute("tournament", Tournament)
@Attribute("filling", Boolean)
export class TeamCreationActions extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare collection: FantasyPlayerCollection | undefined;
	declare tournament: Tournament | undefined;
	declare filling: boolean;
	declare fires: {
		"team-creation-action:reset": null;
		"team-creation-action:revert": null;
		"team-creation-action:saveTeam": null;
		"team-creation-action:showSavedTeams": null;
		"team-creation-action:sendAutocomplete": null;
		"team-creation-action:toggleQuizzard": null;
	};

	/** It says which tools there are. */
	whiteLabel?: WhiteLabel | undefined;
	readonly brand = new SmallTask(
		this,
		() => WhiteLabel.load(),
		"whiteLabel",
	).take(({ whiteLabel }) => {
		this.whiteLabel = whiteLabel;
	});

	override attached() {
		this.brand.run();
	}

	get restrictedQuizzard(): readonly SportName[] {
		return QUIZLESS_SPORTS;
	}

	get hasQuiz(): boolean {
		const { sport } = this.tournament ?? {};
		return (
			this.tournament !== undefined &&
			this.whiteLabel?.name !== QUIZLESS_BRAND &&
			!(
				sport &&
				[...this.restrictedQuizzard, ...QUIZLESS_VARIANTS].includes(sport)
			)
		);
	}

	get isShowAboutAutocomplete(): boolean {
		return EXPLAINING_BRANDS.includes(config.whiteLabel);
	}

	reset() {
		this.emit("team-creation-action:reset");
	}

	revert() {
		this.emit("team-creation-action:revert");
	}

	saveTeam() {
		this.emit("team-creation-action:saveTeam");
	}

	showSavedTeams() {
		this.emit("team-creation-action:showSavedTeams");
	}

	sendAutocomplete() {
		const picked = this.collection?.fantasyPlayers.length ?? 0;
		if (picked < Number(config.autocompleteLimit)) this.aboutAutocomplete();
		else this.emit("team-creation-action:sendAutocomplete");
	}

	toggleQuizard() {
		this.emit("team-creation-action:toggleQuizzard");
	}

	/** Explains auto-fill. The mark lies in the button, which must not act on the same click. */
	aboutAutocomplete(event?: Event) {
		event?.preventDefault();
		event?.stopPropagation();
		prompt(this.t("about_autocomplete"), { type: "ok" }).catch(() => {});
	}
}

export default factory(TeamCreationActions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-creation-actions": TeamCreationActions;
	}
}
