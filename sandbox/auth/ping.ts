/*
 * Answers with the time of the world's clock.
 */
import { part } from "../frame/part";

export default part({
	api: "auth",
	path: "ping",
	calls: { GET: ({ world }) => ({ time: world.clock.time() }) },
});
