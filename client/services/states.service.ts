import { blacklist } from "../../shared/blacklist";
import { states } from "../../shared/states";

/** The Indian states in which users may live. */
export default (): string[] =>
	states.filter((state) => !blacklist.includes(state));
