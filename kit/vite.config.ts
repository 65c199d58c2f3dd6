import { defineConfig } from "vite";
import { icons } from "../icons/plugin.mjs";

export default defineConfig({
	plugins: [icons()],
	server: { fs: { allow: [".."] } },
});
