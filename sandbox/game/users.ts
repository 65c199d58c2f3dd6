/*
 * Keeps the players of the games and decides how much of them others see. `show` cuts a record
 * down to its public fields unless the asker is its owner or an administrator. Players switch
 * their own push notices, while searching and muting are for administrators; both mute calls end
 * in `mute`, which checks the role.
 */
import type { Role } from "../auth/accounts";
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";

/** A player as the games know him. */
export interface User {
	id: number;
	/** The auth id. */
	uid: number;
	name: string;
	firstName?: string | null;
	lastName?: string | null;
	role: Role;
	isSuperAdmin?: boolean;
	whiteLabelId: number;
	/** Wants push notices. */
	subscribed: boolean;
	/** May not write in chats until then. */
	mutedUntil: string | null;
}

declare module "../frame/records" {
	interface GameRecords {
		users: User;
	}
}

/**
 * A time silences the user until then, and null lets him write again.
 */
function mute(call: Call, until: string | null): object {
	call.only("admin");
	const { users } = call.world.game;
	const user = users.patch(users.need(call.id), { mutedUntil: until });
	return { user: { id: user.id, mutedUntil: user.mutedUntil } };
}

export default resource({
	api: "game",
	name: "users",
	after: ["auth/accounts"],
	seed({ game }) {
		// User 9 has to exist by now, which is why this part names "auth/accounts" in `after`.
		game.users.need(9).isSuperAdmin = true;
	},
	show(user, _, asker) {
		// The asker's id is an auth id, so it is compared with `uid` and not with the record's own
		// `id`. Without an asker the short form is given.
		if (asker && (asker.id === user.uid || asker.role === "admin")) return user;
		// Chats tell administrators from players.
		const { id, uid, name, role, mutedUntil } = user;
		return { id, uid, name, role, mutedUntil };
	},
	calls: {
		"GET @me": ({ user, whiteLabel, world }) => ({
			...(user && {
				user,
				tournamentTickets: world.game.tournamentTickets.where(
					"$userId",
					user.id,
				),
			}),
			whiteLabel: { ...whiteLabel, networkId: undefined },
		}),
		GET: (call) => {
			call.only("admin");
			// Without a query this is an empty string, which every name contains; an empty list of
			// roles likewise lets all roles pass.
			const part = (call.text("q") ?? "").toLowerCase();
			const roles = call.list("role");
			const users = call.world.game.users
				.filter(
					({ name, role }) =>
						name.toLowerCase().includes(part) &&
						(!roles.length || roles.includes(role)),
				)
				.sort((one, other) => one.name.localeCompare(other.name))
				.slice(0, call.number("limit") ?? 50);
			return { users: users.map(({ id, uid, name }) => ({ id, uid, name })) };
		},
		"PATCH :id": (call) => {
			const user = call.world.game.users.need(call.id);
			// Compares the records themselves, not their ids: `signedIn` has to return the stored
			// object for a player to pass as himself.
			if (user !== call.signedIn()) call.only("admin");
			// Anything but a plain true switches the notices off, a missing field too.
			user.subscribed = call.body.subscribed === true;
			return { user };
		},
		"POST :id/mute": (call) => {
			// An unreadable time gives an invalid date, on which `toISOString` would throw, so it
			// is refused first.
			const until = new Date(String(call.body.muted_until));
			if (Number.isNaN(until.getTime())) refuse("user.invalid_time");
			return mute(call, until.toISOString());
		},
		"POST :id/unmute": (call) => mute(call, null),
	},
});
