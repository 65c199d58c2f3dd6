import "./live-updates";
import type { ComponentElement } from "../../lib/component/element";
import type { Tournament } from "../../models/tournament";
import { Rooms } from "./rooms";
import webSocket from "./web-socket";

/** What a component brings along for the mixin. */
export interface FantasyHost extends ComponentElement {
	tournament: Tournament | undefined;
}

const EVENTS = "fantasy:live fantasy:participate fantasy:disqualified";

/** The room of each component that is in the page. */
const rooms = new WeakMap<FantasyHost, Rooms>();

const follow = (host: FantasyHost) => {
	const { tournament } = host;
	rooms.get(host)?.hold(tournament ? [`fantasy#${tournament.id}`] : []);
};

/**
 * Mixin that keeps the entries, rounds and scores of a component's tournament up to date. It is for those
 * that are drawn when one of these changes: they stand in their attributes or `shownRecords`.
 */
export const fantasyRoom = {
	attached(this: FantasyHost) {
		const room = new Rooms();
		rooms.set(this, room);
		follow(this);
		this.whileAttached(() => {
			room.leave();
			rooms.delete(this);
		});
	},
	tournamentChange(this: FantasyHost) {
		follow(this);
	},
};

/** The same for all others: it draws the component with each update, too. `@mixin(fantasyListener)` */
const fantasyListener = {
	...fantasyRoom,
	attached(this: FantasyHost) {
		fantasyRoom.attached.call(this);
		this.listen(webSocket, EVENTS, () => this.render());
	},
};

export default fantasyListener;
