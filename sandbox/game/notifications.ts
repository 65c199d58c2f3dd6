/*
 * Keeps each user's notifications and tells his open pages when they change. A new one goes
 * through notify, which stores it, counts what is unread and sends both; marking as read sends the
 * new count alone. The count is worked out from the stored records each time, so it has to be
 * taken after they change. Records belong to the game's user id, while messages to pages go by his
 * uid.
 */
import { withEmail } from "../auth/accounts";
import { HOUR } from "../frame/clock";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";

export interface Notification {
	id: number;
	kind: string;
	/** Every value that the kind's text names; title and body of a custom one. */
	details: Record<string, unknown>;
	/**
	 * Null while unread; unread() counts by this alone.
	 */
	readAt: string | null;
	pinned: boolean;
	createdAt: string;
	$userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		notifications: Notification;
	}
}

/**
 * How many that aren't pinned go out at once.
 */
const PAGE = 10;

type User = Row<"game", "users">;

const unread = ({ game }: World, user: User): number =>
	game.notifications.where("$userId", user.id).filter((one) => !one.readAt)
		.length;

/** Writes somebody a notification, which reaches his open pages at once. */
export function notify(
	world: World,
	user: User,
	kind: string,
	details: Record<string, unknown>,
): void {
	const notification = world.game.notifications.add({
		kind,
		details,
		readAt: null,
		pinned: false,
		createdAt: world.clock.time(),
		$userId: user.id,
	});
	// Counted after adding, so the new one is in it: three unread before make 4 here.
	const count = unread(world, user);
	world.toUser(user.uid, "notifications:item", { notification, count });
}

export default resource({
	api: "game",
	name: "notifications",
	after: ["game/users"],
	seed({ game, clock }) {
		const custom = (title: string, body: string) => ({
			kind: "custom",
			details: { title, body },
		});
		// Newest first, as the seeding below dates them by their index. Eleven are one more than a
		// page holds, so the list has a second page.
		const earlier = [
			custom("Line-ups are out", "Ten of your players start today."),
			custom("A good round", "You climbed 34 places in the Premier Round."),
			{ kind: "manual_credit", details: { amount: 5, comment: "Welcome" } },
			custom("Transfers close tonight", "You have one free transfer left."),
			{ kind: "verification_verified", details: {} },
			{ kind: "verification_in_process", details: {} },
			custom("New: pick'em", "Pick one of two in every row. That's all."),
			custom("Your team is in", "Good luck with the Sunday Cup."),
			{ kind: "tournament_ticket", details: { buyIn: 5, comment: "welcome" } },
			custom("Half-time", "Two of your players have scored."),
			custom("Welcome to the game", "Your first entry is on us."),
		];
		const pinned = [
			custom("Cricket season opens", "Ten teams, one winner. Pick yours."),
			custom("Play within your limits", "Set your own in the profile."),
		];
		for (const $userId of [5, 3]) {
			const add = (
				one: Pick<Notification, "kind" | "details">,
				hours: number,
				pinned: boolean,
				read: boolean,
			) =>
				game.notifications.add({
					...one,
					pinned,
					createdAt: clock.time(-hours * HOUR),
					readAt: read ? clock.time((1 - hours) * HOUR) : null,
					$userId,
				});
			earlier.forEach((one, index) => {
				// Nine hours apart: index 0 is 1 hour old, index 3 is 28. The first three stay
				// unread; index 3 was read 27 hours ago, an hour after it came.
				add(one, index * 9 + 1, false, index > 2);
			});
			for (const one of pinned) add(one, 200, true, true);
		}
	},
	controls: {
		"POST notifications": (world, { email, kind = "custom", details = {} }) => {
			const account = withEmail(world, email);
			const [user] = world.game.users.where("uid", account?.id ?? 0);
			if (!user) refuse("no such account");
			notify(world, user, String(kind), details as Record<string, unknown>);
			return {};
		},
	},
	calls: {
		"GET count": (call) => ({ count: unread(call.world, call.signedIn()) }),
		GET: (call) => {
			const { id } = call.signedIn();
			const all = call.world.game.notifications
				.where("$userId", id)
				.toSorted((one, other) => (one.createdAt < other.createdAt ? 1 : -1));
			// Moves through those that aren't pinned; the pinned ones come in full with every
			// page.
			const offset = call.number("offset") ?? 0;
			return {
				pinned: all.filter((one) => one.pinned),
				notifications: all
					.filter((one) => !one.pinned)
					.slice(offset, offset + PAGE),
				total: all.length,
			};
		},
		"PUT read": (call) => {
			const user = call.signedIn();
			const { world, body } = call;
			// Without a list nothing is marked, though the count still goes out.
			const ids = Array.isArray(body.ids) ? body.ids : [];
			// Only an explicit false makes them unread again.
			const readAt = body.read === false ? null : world.clock.time();
			// Goes through the user's own records, so ids of somebody else's change nothing.
			for (const one of world.game.notifications.where("$userId", user.id)) {
				if (ids.includes(one.id)) one.readAt = readAt;
			}
			const count = unread(world, user);
			world.toUser(user.uid, "notifications:count", { count });
			return { readAt };
		},
	},
});
