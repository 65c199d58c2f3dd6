/*
 * Writes chat for the dashboards of running tournaments with ten or more teams. The seed fills the
 * last hours with messages, and the tick goes on from there while the world has a speed. The two
 * meet in the room's $quietUntil, which chat sets and the tick waits for.
 */
import { MINUTE } from "../frame/clock";
import { part } from "../frame/part";
import type { World } from "../frame/world";
import { say } from "./chat-messages";
import { type ChatRoom, roomNamed } from "./chat-rooms";

const LINES = [
	"Good luck everyone!",
	"My captain is on fire",
	"Who else left him on the bench? 😭",
	"That was never a foul.",
	"Top three by tonight, you heard it here first",
	"Three transfers and none of them plays. Classic me.",
	"Anyone still awake for the late match?",
	"What a finish!",
	"Same line-up as last time, let's see",
	"Congrats to whoever is first right now",
	"One more point and I'm in the money",
	"Is he injured or just rested?",
	"My vice captain has more points than my captain",
	"Not my day.",
	"See you all in the next one 👋",
	"How do you people afford those forwards?",
	"Still 40 minutes to go, anything can happen",
	"I had him until yesterday…",
];

/** Lets one of the players of the room's tournament write something. */
function chat(world: World, room: ChatRoom, tournamentId: number): void {
	const { game, clock } = world;
	const random = world.random(`chat ${room.id} ${game.chatMessages.nextId}`);
	const teams = game.fantasyTeams.where("tournamentId", tournamentId);
	if (!teams.length) return;
	const { userId } = random.pick(teams);
	// People who can sign in speak for themselves.
	if (userId > 1000)
		say(world, room, game.users.need(userId), random.pick(LINES));
	// Set even when the player picked is one who can sign in and nothing was said, so the room
	// still pauses for one to six minutes.
	room.$quietUntil = clock.now() + random.whole(1, 6) * MINUTE;
}

export default part({
	after: ["game/sample-entries"],
	seed(world) {
		const { game, clock } = world;
		const now = clock.now();
		for (const { id, status, fantasyTeamsCount } of game.tournaments) {
			if (status !== "in_progress" || fantasyTeamsCount < 10) continue;
			const room = roomNamed(world, `dashboard-${id}`, "kelvane");
			const random = world.random(`chat ${id}`);
			let ago = random.whole(90, 300);
			// Counts down from 90 to 300 minutes ago towards now, so older messages are written
			// first.
			for (; ago > 0; ago -= random.whole(1, 40)) {
				clock.at(now - ago * MINUTE, () => chat(world, room, id));
			}
		}
	},
	/** While the match day runs, somebody writes now and then. */
	tick(world, { now }) {
		if (!world.speed) return;
		for (const room of world.game.chatRooms) {
			// A room where chat hasn't set a time yet is passed over.
			if (!room.$quietUntil || room.$quietUntil > now) continue;
			// The room's name holds the tournament: "dashboard-42" gives 42.
			chat(world, room, Number(room.name.replace("dashboard-", "")));
		}
	},
});
