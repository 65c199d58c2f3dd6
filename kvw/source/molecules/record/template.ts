/*
 * Draws the bar in one of two forms: the recorder with its file input while no recording is at
 * hand, otherwise the player. The recording decides alone, so a file loaded during a recording
 * brings up the player while that recording goes on, and close() leads back to its stop button.
 */
import "../../atoms/form-control/form-control";
import "../../atoms/select/select";
import { $, type Child, type VNode } from "../../lib/template";
import type { Record } from "./record";
import css from "./style.css?inline";

const button = (name: string, sign: string, press: () => void): VNode =>
	$(
		"button",
		{
			key: name,
			class: ["plain", "square", name],
			type: "button",
			"(click)": press,
		},
		[sign],
	);

const recorder = (bar: Record): Child => [
	$("kv-form-control", {
		key: "file",
		type: "file",
		"aria-label": bar.t("file"),
		"(change)": ({ target }) =>
			bar.load((target as HTMLInputElement).files?.[0]),
	}),
	bar.playing
		? button("stop", "■", () => bar.stop())
		: button("record", "●", () => bar.record()),
];

const player = (bar: Record): Child => [
	$(
		"kv-select",
		{
			key: "type",
			noblank: true,
			value: bar.type,
			placeholder: bar.t("tab"),
			"(valueChanged)": ({ value }) => {
				// Only stored here; play() reads it when ▶ is pressed.
				bar.type = value as "tab" | "popup";
			},
		},
		["tab", "popup"].map((type) => $("option", { value: type }, [bar.t(type)])),
	),
	button("stop", "■", () => bar.close()),
	button("play", "▶", () => bar.play()),
];

export default (bar: Record) => [
	$("style", {}, [css]),
	bar.recording ? player(bar) : recorder(bar),
];
