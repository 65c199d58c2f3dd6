import { randomBytes } from "node:crypto";
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { Reply, svg } from "../frame/reply";
import type { World } from "../frame/world";
import { type Paper, paper } from "../pictures/papers";

/** A file that proves who somebody is. */
export interface Document {
	id: number;
	userId: number;
	name: string;
	/** Where it can be opened. */
	url?: string;
	updatedAt: string;
	/** Part of its address: a new window sends no login, so nobody may guess it. */
	$key: string;
	/** What a sample document is; it is drawn from its owner's data. */
	$paper?: Paper;
	$type?: string;
	$bytes?: Uint8Array;
}

declare module "../frame/records" {
	interface WalletRecords {
		documents: Document;
	}
}

type Payer = Row<"wallet", "users">;

/** What a browser may show by itself. Anything else, such as a page with scripts, is saved as a file. */
const SHOWN = [
	"image/png",
	"image/jpeg",
	"image/gif",
	"image/webp",
	"application/pdf",
];

const SAMPLE: [Paper, name: string][] = [
	["passport", "Passport.svg"],
	["bill", "Electricity bill.svg"],
];

const newKey = (): string => randomBytes(16).toString("hex");

function documentsOf({ world, headers }: Call, payer: Payer): Document[] {
	return world.wallet.documents.where("userId", payer.id).map((document) => ({
		...document,
		url: `http://${headers.host}/files/${document.id}/${document.$key}`,
	}));
}

/** What has been handed in stays as it is while it is looked at, and afterwards. */
function mayChange({ status }: Payer): void {
	if (status !== "unknown" && status !== "incorrect") {
		refuse("document.handed_in");
	}
}

async function upload(call: Call): Promise<void> {
	const payer = call.payer();
	mayChange(payer);
	const form = await call.form();
	const files = form.getAll("files[]").filter((one) => one instanceof File);
	if (!files.length) refuse("document.no_file");
	const contents = await Promise.all(files.map((file) => file.arrayBuffer()));
	const { wallet, clock } = call.world;
	files.forEach(({ name, type }, index) => {
		wallet.documents.add({
			userId: payer.id,
			name,
			updatedAt: clock.time(),
			$key: newKey(),
			$type: type,
			$bytes: new Uint8Array(contents[index] ?? []),
		});
	});
}

function open({ world, id, params }: Call): Reply {
	const document = world.wallet.documents.get(id);
	if (!document || document.$key !== params.key) {
		return refuse("document.not_found", {}, 404);
	}
	const { $paper, $bytes, $type = "", name, userId } = document;
	if ($paper) return svg(paper($paper, ownerOf(world, userId)));
	const isShown = SHOWN.includes($type);
	const file = encodeURIComponent(name);
	return new Reply($bytes, 200, {
		"Content-Type": isShown ? $type : "application/octet-stream",
		"Content-Disposition": `${isShown ? "inline" : "attachment"}; filename*=UTF-8''${file}`,
		"X-Content-Type-Options": "nosniff",
	});
}

const ownerOf = ({ wallet, auth }: World, userId: number) =>
	auth.accounts.need(wallet.users.need(userId).uid);

export default resource({
	api: "wallet",
	name: "documents",
	after: ["wallet/account-verifications"],
	seed({ wallet, clock }) {
		for (const payer of wallet.users) {
			if (payer.status === "unknown") continue;
			for (const [$paper, name] of SAMPLE) {
				wallet.documents.add({
					userId: payer.id,
					name,
					updatedAt: payer.$checkedAt ?? clock.time(),
					$key: newKey(),
					$paper,
				});
			}
		}
	},
	calls: {
		GET: (call) => {
			const own = call.payer();
			// Not the auth id: reviewers ask by the verification.
			const id = call.number("userId") ?? own.id;
			if (id !== own.id) call.only("admin");
			const payer = call.world.wallet.users.need(id);
			return { documents: documentsOf(call, payer) };
		},
		POST: upload,
		"DELETE :id": (call) => {
			const { documents } = call.world.wallet;
			const document = documents.need(call.id);
			const own = call.payer();
			if (document.userId !== own.id) call.only("admin");
			else mayChange(own);
			documents.remove(document);
		},
	},
	pages: { "GET /files/:id/:key": open },
});
