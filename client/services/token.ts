/** The app reads its addresses strictly: a damaged line-up or invitation is an error, not an empty one. */
export { StrictToken as Token } from "../../kvw/source/lib/token";
