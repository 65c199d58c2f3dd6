import { $ } from "../../../kvw/source/lib/template";
import css from "../page.css?inline";
import type { CongratsPage } from "./congrats.page";

export default ({ round, team, tournament }: CongratsPage) => [
	$("style", {}, [css]),
	$("kv-loading", {}, [$("kv-congrats", { team, tournament, round })]),
];
