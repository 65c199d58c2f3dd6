/*
 * Loads the banned addresses through a task and posts new ones; the template reads the task and
 * writes the typed text. A successful post runs the task again instead of adding a row here, so
 * what shows is what the server answers. A refusal is notified and starts no new load.
 */
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import http from "../../../kvw/source/services/http";
import { loadAfresh } from "../../../kvw/source/services/loading/lists";
import { Task } from "../../../kvw/source/services/loading/task";
import { notifyRefusal } from "../../../kvw/source/services/overlays/notify-refusal";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import template from "./template";

interface Banned {
	blacklist: { email: string }[];
}

/** The e-mail addresses with which nobody may register, and a field that adds one. */
@Component("kv")
@Template(template)
@Translation("blacklist")
export class Blacklist extends ComponentElement {
	declare t: Translate;

	/** What is being typed; nothing before that. */
	email?: string;
	readonly listing = new Task(
		this,
		() => http.get<Banned>("/blacklist"),
		"blacklist",
	);
	isAdding = false;

	get blacklist(): Banned["blacklist"] | undefined {
		return this.listing.answer?.blacklist;
	}

	override attached() {
		loadAfresh(this, () => this.listing.run());
	}

	async add(): Promise<void> {
		// The flag goes up before the first await, so a click and an Enter in quick succession
		// make one POST.
		if (this.isAdding) return;
		this.isAdding = true;
		this.render();
		try {
			await http.post("/blacklist", { email: this.email });
			// Not awaited: the button is free again without waiting for the new list.
			this.listing.run();
		} catch (error) {
			notifyRefusal(error);
		}
		this.isAdding = false;
		this.render();
	}
}

export default factory(Blacklist);

declare global {
	interface HTMLElementTagNameMap {
		"kv-blacklist": Blacklist;
	}
}
