import { localStore } from "./page/storage";

/** A setting that the host page may give: its attributes are texts, and any text counts as set. */
export type Flag = boolean | string;

/** The id of a record: a number where it reads as one. */
export type Id = number | string;

/** The settings that the library has a default for, or reads itself. */
interface LibrarySettings {
	/** The present language's code. */
	lang: string;
	/** The login token; a guest has none. */
	token?: string;
	whiteLabel?: string;
	/** Game API. */
	root?: string;
	/** Socket server; the game API's address serves without it. */
	ws?: string;
	authUrl?: string;
	/** Wallet API. */
	paymentUrl?: string;
	/** Where payment providers lead back to when no screen says it: "/success" and others are added. */
	paymentFallbackUrl?: string;
	/** Host of shared pictures. */
	assetHost?: string;
	/** Host of built files. */
	staticHost?: string;
	/** Name of the global under which the configuration is published. */
	exposes?: string;
	/** Start of the addresses that are handed to others, such as payment providers. */
	baseUrl: string;
	/** Built file names by asset path. */
	assetManifest: Record<string, string>;
	/** Further headers of the model layer's and the language tables' requests. */
	headers: Record<string, string>;

	isMoney: Flag;
	currency: string;
	conversionRate: number | string;
	/** Money text with the placeholders "{currency}" and "{amount}"; without it each language has its own. */
	currencyTemplate?: string;
	/** "IN" counts in lakhs and crores. */
	region?: string;

	googleAnalytics?: string;
	serviceWorker?: Flag;
	vapidPublicKey?: string;
	applePushId?: string;

	/** Auto-fill is offered only below this number of players; 0 is no limit. */
	autocompleteLimit: number | string;
	realPlayerBriefNames: Flag;
	/** Selector of what is blurred behind the player actions. */
	parentTag: string;
	/** Failures that the team's save doesn't report. */
	excludeErrors: string[];
	/** The guided tour is offered. */
	walkthrough?: Flag;
	/** The tour starts by itself once everything has loaded. */
	walkthroughAutoStart?: Flag;
	/** The lobby and the team builder leave the tour to the host's pages. */
	walkthroughDontStartInWidgets?: Flag;

	models: { primaryKey: { name: string; type(value: unknown): unknown } };

	/** The address of a built asset. */
	assetPath(path?: string, options?: unknown): string;
	/** The address of a shared picture. */
	asset(path?: string): string;
	/** Where every link of the system goes through. */
	navigate(path: string): void;
	getId(record: readonly object[]): (Id | null)[];
	getId(record: object | null | undefined): Id | null;
	setId(record: object | null | undefined, value: unknown): unknown;
}

/**
 * Everything that tells one brand's page from another's. Other modules add their settings to this
 * interface where they set them:
 *
 *     declare module "../kvw/source/services/config" {
 *     	interface Configuration { front: string }
 *     }
 */
export interface Configuration extends LibrarySettings {}

const isAbsolute = (path: string) => /https?:\/\/|data:/.test(path);

const toId = (value: unknown): unknown =>
	Number.isNaN(Number(value)) ? value : Number(value);

function getId(record: readonly object[]): (Id | null)[];
function getId(record: object | null | undefined): Id | null;
function getId(record: object | null | undefined): Id | null | (Id | null)[] {
	if (Array.isArray(record))
		return record.map((item: object) => getId(item)) as (Id | null)[];
	const { name, type } = config.models.primaryKey;
	const id = record && Reflect.get(record, name);
	return id ? (type(id) as Id) || null : null;
}

const library: LibrarySettings = {
	lang: "en",
	token: localStore.getItem("kvToken") ?? undefined,
	isMoney: false,
	autocompleteLimit: 0,
	realPlayerBriefNames: false,
	currency: "€",
	conversionRate: 1,
	parentTag: "main",
	excludeErrors: [],
	models: { primaryKey: { name: "id", type: toId } },
	baseUrl: globalThis.location ? `${location.protocol}//${location.host}` : "",
	assetManifest: {},
	headers: {},

	assetPath(path = "") {
		if (path.startsWith("/") || isAbsolute(path)) return path;
		const built = config.assetManifest[path];
		if (built) return `${config.staticHost ?? ""}/build/${built}`;
		// The phone app's package has no root. Its page stays where it is: only the fragment changes.
		return `${config.hashbang ? "" : "/"}assets/${path}`;
	},

	asset(path = "") {
		if (isAbsolute(path)) return path;
		return `${config.assetHost ?? ""}/${path}`.replace(/(?<!:)\/{2,}/g, "/");
	},

	navigate(path) {
		location.assign(path);
	},

	getId,

	setId(record, value) {
		if (!record) return undefined;
		const { name, type } = config.models.primaryKey;
		const id = type(value);
		Reflect.set(record, name, id);
		return id;
	},
};

/**
 * The one configuration of the page. It is read live: the sign-in service writes the token, the
 * translation service the language, the client its own settings.
 */
export const config = library as Configuration;

const language = localStore.getItem("locale");
if (language) config.lang = language;

const host =
	globalThis.document?.querySelector<HTMLElement>("[data-white-label]");
Object.assign(config, host?.dataset);

/** Whether the page names its language: then neither the browser's nor the last visit's counts. */
export const namesLanguage = (): boolean => Boolean(host?.dataset.lang);

if (config.exposes) Reflect.set(globalThis, config.exposes, config);

export default config;
