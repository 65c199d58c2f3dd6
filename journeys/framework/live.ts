/*
 * Defines a page that counts its reload events, and an element that joins a web socket room when
 * attached and leaves it when detached. The page places two of these holders, so one room is
 * joined twice and left twice.
 */
import { Page } from "../../client/page";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../kvw/source/lib/component";
import { $ } from "../../kvw/source/lib/template";
import emitter from "../../kvw/source/services/emitter";
import http from "../../kvw/source/services/http";
import webSocket from "../../kvw/source/services/live/web-socket";
import { adopt } from "../../kvw/source/services/network/login-token";

const ROOM = "fantasy#7";

/** Holds the room of a tournament, as everything does that shows one. */
@Component("test")
@Template(() => [])
class RoomHolder extends ComponentElement {
	override attached() {
		webSocket.joinRoom(ROOM);
	}
	override detached() {
		webSocket.leaveRoom(ROOM);
	}
}

/** Shows one tournament twice, and loads again when it is told to. */
@Page("/live")
@Template((page: LivePage) => [
	$("test-room-holder"),
	$("test-room-holder"),
	$("output", {}, [`loaded ${page.loads}`]),
	$("button", { "(click)": () => page.signIn() }, ["Sign in"]),
	$("a", { href: "/front" }, ["Leave"]),
])
class LivePage extends ComponentElement {
	/**
	 * Starts at 1 for the first showing, so one reload event gives "loaded 2".
	 */
	loads = 1;

	override attached() {
		emitter.on("socket:reload", () => {
			// Raised before rendering, as the template reads the count.
			this.loads++;
			this.render();
		});
	}

	async signIn() {
		const account = { email: "anna@example.com", password: "Kelvane1" };
		// adopt runs only after the post has resolved; a failed post rejects signIn before it.
		adopt(await http.post<{ token: string }>("/auth", account));
	}
}

export default factory(LivePage);

declare global {
	interface HTMLElementTagNameMap {
		"test-room-holder": RoomHolder;
	}
}
