import "../../atoms/dropdown/dropdown";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { config } from "../../services/config";
import { notifyFailure } from "../../services/overlays/notify";
import { locale } from "../../services/texts/translation";
import template from "./template";

/**
 * The choice of the language. It switches the whole app at once.
 *
 * Custom property: `--lang-justify-content`.
 *
 * @attr {String} locale the code of the present language
 * @attr {Array} locales the codes to choose from
 */
@Component("kv")
@Template(template)
@Attribute("locale", String)
@Attribute("locales", Array)
export class Lang extends ComponentElement {
	declare locale: string | undefined;
	declare locales: readonly string[] | undefined;

	iconName(code?: string): string {
		return `flags--${code}`;
	}

	async localeChange(now: string | null, before: string | null) {
		try {
			await locale(now || config.lang);
		} catch (error) {
			if (this.locale !== now || !before) return;
			// The texts on screen are still those of the language before.
			this.locale = before;
			await locale(before);
			notifyFailure(error);
		}
	}
}

export default factory(Lang);

declare global {
	interface HTMLElementTagNameMap {
		"kv-lang": Lang;
	}
}
