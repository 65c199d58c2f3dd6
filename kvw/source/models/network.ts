import { endpoint, model, Resource } from "../lib/model";

/** A group of white labels. */
@model()
@endpoint("networks")
export class Network extends Resource {
	declare name: string;
}

declare global {
	interface GameRecords {
		Network: Network;
	}
}
