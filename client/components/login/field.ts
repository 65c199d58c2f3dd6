import "../../../kvw/source/atoms/form-control/form-control";
import { $ } from "../../../kvw/source/lib/template";
import type { Field, Login } from "./login.component";

interface Options {
	type: "email" | "password" | "text";
	/** What browsers and password managers fill in. */
	autocomplete: string;
	autofocus?: boolean;
	/** A rule to know before typing. */
	note?: string;
}

/**
 * A field of the account that is being made, with a line for what is wrong with it. An account is
 * known by its e-mail address: password managers must keep that, not the user name.
 */
export default (login: Login, name: Field, options: Options) => {
	const { note, ...attributes } = options;
	const { error, message, t, user } = login;
	const value = user[name] ?? "";
	// The step with one field has no other place for a message.
	const isWrong =
		error.includes(name) || (login.state === "set-username" && error !== "");
	const id = `login-${name}-error`;
	return $("div", { class: "login-field" }, [
		$("label", {}, [
			$("span", {}, [t(name)]),
			note && $("small", {}, [note]),
			$("kv-form-control", {
				...attributes,
				name,
				placeholder: t(name),
				"aria-describedby": id,
				uiStyle: isWrong ? "danger" : login.isCorrect(name) && "success",
				"[value]": value,
				"(valueChanged)": (event) => {
					user[name] = event.value;
					// What was wrong when a field was left is told until it is right.
					if (isWrong && login.isCorrect(name)) login.error = "";
				},
				"(blur)": () => login.validateStep(),
			}),
		]),
		$("p", { id, role: "alert" }, [isWrong && message]),
	]);
};
