export { queueRender as render } from "./frame";
