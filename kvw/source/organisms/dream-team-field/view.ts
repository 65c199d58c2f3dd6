import { ComponentElement } from "../../lib/component";
import { $, type Child } from "../../lib/template";
import { MatchCollection } from "../../models/match-collection";
import createDreamTeam, {
	type DreamTeam,
} from "../../services/create-dream-team";
import { loadFailure } from "../../services/loading/load-failure";
import { Task } from "../../services/loading/task";
import type { Translate } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";

/** What shows the best team of a round, be it as a list or on the field. */
export abstract class DreamTeamView extends ComponentElement {
	declare t: Translate;
	declare matchCollection: MatchCollection | undefined;
	declare gameType: string | undefined;

	readonly loading = new Task(
		this,
		async (round: MatchCollection) => ({
			best: await createDreamTeam(round, this.gameType ?? ""),
		}),
		"best",
	);

	/** Nothing until it is there. */
	get best(): DreamTeam | undefined {
		return this.loading.answer?.best;
	}

	override attached() {
		this.build();
	}

	build(): void {
		this.loading.clear();
		if (this.matchCollection) this.loading.run(this.matchCollection);
	}

	buildAgain() {
		MatchCollection.clearHTTPCache();
		this.build();
	}
}

/** What stands in the place of a team that is on its way, could not be loaded, or has nobody in it. */
export function substitute(view: DreamTeamView): Child {
	const { best, loading, matchCollection, t } = view;
	if (loading.failure) return loadFailure(view, () => view.buildAgain());
	if (!best) return matchCollection && $("kv-loader");
	return $("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--chart" }),
		t("no_stats_for_gw"),
	]);
}
