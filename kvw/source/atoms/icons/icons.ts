import {
	Attribute,
	allElements,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { config } from "../../services/config";
import { request } from "../../services/network/request";
import { Sprite } from "./sprite";
import template from "./template";

declare module "../../services/config" {
	interface Configuration {
		/** Asset path of another icon file than the usual one; each icon is an `svg` that holds no other. */
		iconset?: string;
	}
}

/** The one icon file of the page. */
let sprite: Sprite | undefined;
let load: Promise<Sprite> | undefined;

/** Reads a file of the phone app's package, which `fetch` refuses. */
const readFile = (address: string): Promise<string> =>
	new Promise((resolve, reject) => {
		const reader = new XMLHttpRequest();
		reader.open("GET", address);
		reader.onload = () => resolve(reader.responseText);
		reader.onerror = () => reject(new Error("icons.svg not found!"));
		reader.send();
	});

async function requestSprite(): Promise<Sprite> {
	const { iconset } = config;
	const address = iconset
		? config.assetPath(iconset)
		: config.asset("/icons.svg");
	if (new URL(address, document.baseURI).protocol === "file:")
		return new Sprite(await readFile(address));
	const answer = await request(address);
	if (!answer.ok) throw new Error("icons.svg not found!");
	return new Sprite(await answer.text());
}

/** The icon file, requested once for the page; after a failure the next call asks again. */
export function fetchIcons(): Promise<Sprite> {
	if (load) return load;
	load = requestSprite();
	load.then(
		(loaded) => {
			sprite = loaded;
			// Those that a failed request left empty draw now too.
			for (const icon of allElements().get("kv-icon") ?? []) icon.render();
		},
		(error) => {
			load = undefined;
			console.error(error);
		},
	);
	return load;
}

/**
 * One icon of the sprite, in the colour of the text around it and as high as a letter.
 *
 * Classes: `medium`, `large`, `stretch`, `fill` and `share-btn` set the size, `default-col` leaves
 * the drawing its own colours, `app-nav` draws its lines.
 *
 * Custom properties: `--icon-size`, `--icon-width`, `--icon-height`, `--icon-margin-right`,
 * `--icon-g-fill`, `--icon-path-fill`, `--icon-circle-fill`.
 *
 * @attr {String} name the icon's id, such as "ui--cross"
 * @attr {String} fallback that of another one, drawn where the first is missing
 */
@Component("kv")
@Template(template)
@Attribute("name", String)
@Attribute("fallback", String)
export class Icon extends ComponentElement {
	declare name: string | undefined;
	declare fallback: string | undefined;

	override attached() {
		// A failure was reported where it happened.
		if (!sprite) fetchIcons().catch(() => {});
	}

	/** A copy of the drawing: nothing before the sprite is there, false when it has no such icon. */
	getIconByName(name: string): Node | false | undefined {
		if (!sprite) return undefined;
		const drawing = sprite.getElementById(name);
		if (drawing) return document.importNode(drawing, true);
		console.warn(`The icon ${name} was not found`);
		return false;
	}
}

export default Object.assign(factory(Icon), { fetchIcons });

declare global {
	interface HTMLElementTagNameMap {
		"kv-icon": Icon;
	}
}
