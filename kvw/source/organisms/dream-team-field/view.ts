import { ComponentElement } from "../../lib/component";
import { $, type Child } from "../../lib/template";
import { MatchCollection } from "../../models/match-collection";
import createDreamTeam, {
	type DreamTeam,
} from "../../services/create-dream-team";
import { loadFailure } from "../../services/load-failure";
import type { Translate } from "../../services/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";

/** What shows the best team of a round, be it as a list or on the field. */
export abstract class DreamTeamView extends ComponentElement {
	declare t: Translate;
	declare matchCollection: MatchCollection | undefined;
	declare gameType: string | undefined;

	/** Nothing until it is there. */
	best?: DreamTeam | undefined;
	hasFailed = false;

	override attached() {
		this.build();
	}

	async build(): Promise<void> {
		const { gameType, matchCollection } = this;
		this.best = undefined;
		this.hasFailed = false;
		this.render();
		const load =
			matchCollection && createDreamTeam(matchCollection, gameType ?? "");
		const answer = await this.latest(
			"dream team",
			load?.then((best) => ({ best })),
		);
		if (!answer) return;
		this.best = answer.best;
		this.hasFailed = !answer.best;
		this.render();
	}

	buildAgain() {
		MatchCollection.clearHTTPCache();
		this.build();
	}
}

/** What stands in the place of a team that is on its way, could not be loaded, or has nobody in it. */
export function substitute(view: DreamTeamView): Child {
	const { best, hasFailed, matchCollection, t } = view;
	if (hasFailed) return loadFailure(view, () => view.buildAgain());
	if (!best) return matchCollection && $("kv-loader");
	return $("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--chart" }),
		t("no_stats_for_gw"),
	]);
}
