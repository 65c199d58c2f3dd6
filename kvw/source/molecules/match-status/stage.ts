import type { RealMatch } from "../../models/real-match";
import type { Translate } from "../../services/texts/translation";

/** What a match is called whose teams aren't known yet. */
export const stageName = (t: Translate, { playOffStage }: RealMatch): string =>
	t(`@results.stage.${playOffStage}`, {}, t("@results.undecided"));
