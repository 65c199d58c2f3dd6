/** Helpers of the browser tests (and of the kit page): they are no part of the product. */
export { expectAccessible } from "./accessible";
export { columnsOf } from "./columns";
export { isInView } from "./in-view";
export { frames, place, typeAtOnce } from "./place";
export { quickHand } from "./quick-hand";
export { useTexts } from "./texts";
