import { Tournament } from "../../kvw/source/models/tournament";
import { localStore } from "../../kvw/source/services/page/storage";

/** Remembers which affiliate's campaign brought the visitor, by its code or its tournament. */
export async function attachCampaign({
	code,
	tournamentId,
}: {
	code?: string;
	tournamentId?: number | string;
}): Promise<unknown> {
	if (tournamentId) {
		const tournament = Tournament.instance(Number(tournamentId));
		await tournament.load();
		const campaignCode = tournament.campaignCode?.trim();
		return campaignCode ? attachCampaign({ code: campaignCode }) : undefined;
	}
	if (!code) return undefined;
	const { Campaign } = await import("../../kvw/source/models/tillora/campaign");
	const answer = await Campaign.load("code", { code });
	if (answer.campaign)
		localStore.setItem("campaignId", String(answer.campaign.id));
	return answer;
}

/** An account counts for the campaign or affiliate that brought its owner, and for no later one. */
export function endCampaign(): void {
	for (const key of ["campaignId", "affiliateRequestId", "affiliateLocale"])
		localStore.removeItem(key);
}
