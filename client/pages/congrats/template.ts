import { $ } from "../../../kvw/source/lib/template";
import type { CongratsPage } from "./congrats.page";
import css from "./style.css?inline";

export default ({ round, team, tournament }: CongratsPage) => [
	$("style", {}, [css]),
	$("kv-loading", {}, [$("kv-congrats", { team, tournament, round })]),
];
