/** Operators' scripts know the mixin by this address. */
export { default } from "./live/live-results-listener";
