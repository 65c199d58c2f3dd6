// npm start: builds, starts the local services and the site, and keeps both in step with the code.
import { install } from "./install.mjs";

install();
const { develop } = await import("./develop.mjs");
await develop();
