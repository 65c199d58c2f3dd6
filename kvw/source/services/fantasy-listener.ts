/** Operators' scripts know the mixin by this address. */
export { default } from "./live/fantasy-listener";
