/*
 * Registers networks, plain records of an id and a name, with the game API.
 */
import { resource } from "../frame/part";

/** A group of white labels. */
export interface Network {
	id: number;
	name: string;
}

declare module "../frame/records" {
	interface GameRecords {
		networks: Network;
	}
}

export default resource({ api: "game", name: "networks" });
