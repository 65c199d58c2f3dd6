/*
 * Draws a form control as a list of nodes: the styles, then one native field, a textarea or an
 * input, then the signs that apply. What both kinds of field take is gathered once and spread into
 * the one that is drawn. Only the input reports its focus through the control's own events, with
 * the control itself in them; leaving either kind calls `onBlur`. A sign whose condition doesn't
 * hold leaves a falsy entry in its place.
 */
import { $ } from "../../lib/template";
import type { FormControl } from "./form-control";
import css from "./style.css?inline";

const icon = (name: string, side: string, looks = {}) =>
	$("kv-icon", { ...looks, name, class: side });

/** The native field still says the number that it stands for: the sign is heard with the label around it. */
const infinity = () =>
	icon("ui--infinity", "start", { role: "img", "aria-label": "∞" });

export default (control: FormControl) => {
	const isLong = control.type === "textarea";
	const isWrong = control.error || control.uiStyle === "danger";
	const isRight = control.uiStyle === "success";
	// An empty key hint or input mode turns into undefined by `||`, where `??` would pass the
	// empty string on.
	const shared = {
		name: control.name,
		placeholder: control.placeholder,
		maxlength: control.maxlength,
		disabled: control.disabled,
		autocomplete: control.autocomplete,
		enterkeyhint: control.enterKeyHint || undefined,
		inputmode: control.inputMode || undefined,
		"aria-label": control.ariaLabel,
		"aria-describedby": control.ariaDescribedby,
		// Where "no limit" lies below the least number, the browser itself would call it invalid.
		"aria-invalid": isWrong ? "true" : control.isInfinite ? "false" : undefined,
		"(blur)": () => control.onBlur(),
		"*value": control.startingValue,
	};
	const looks = { "form-control": true, success: isRight, error: isWrong };
	return [
		$("style", {}, [css]),
		isLong
			? $("textarea", {
					...shared,
					class: { ...looks, noresize: !control.resizable },
				})
			: $("input", {
					...shared,
					class: { ...looks, infinite: control.isInfinite },
					type: control.type,
					step: control.step ?? (control.type === "number" ? "any" : undefined),
					min: control.min,
					max: control.max,
					list: control.list,
					"(focus)": () =>
						control.emit("formcontrol:focus", { formControlElement: control }),
					"(focusout)": () =>
						control.emit("formcontrol:focusout", {
							formControlElement: control,
						}),
				}),
		control.type === "search" && icon("ui--search", "start"),
		control.isInfinite && infinity(),
		isRight && icon("ui--tick", "end"),
		control.icon && $("b", { class: "start" }, [control.icon]),
	];
};
