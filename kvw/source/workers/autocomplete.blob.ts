import script from "./autocomplete.js?raw";

/** The script of auto-fill's worker. */
export default new Blob([script], { type: "text/javascript" });
