import { domToPng } from "modern-screenshot";
import { Attachment } from "../../models/attachment";
import type { FantasyTeam } from "../../models/fantasy-team";

const PREFIX = "data:image/png;base64,";

/** Draws a field as a picture, and stores that for the team. It stands apart: few people need the library. */
export async function upload(
	field: Element,
	team: FantasyTeam,
): Promise<unknown> {
	const fpc = await domToPng(field);
	const size = Math.round((fpc.length - PREFIX.length) * 0.75);
	const answer = await Attachment.uploadFPC({ kelvaneId: team.id, fpc, size });
	return (answer as { attachment?: unknown }).attachment;
}
