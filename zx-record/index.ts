export { play } from "./play";
export { record } from "./record";
