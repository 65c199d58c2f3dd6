/*
 * Draws buttons and links from markup strings. One list of looks feeds a helper that joins each
 * look with a state, so a look added there turns up in both the normal and the disabled row.
 * Shapes, loading, long texts and links are written out by hand and don't follow the list.
 */
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/atoms/icons/icons";
import "../../kvw/source/atoms/link/link";
import type { Control } from "../control";

const looks = [
	"",
	"accent",
	"super-accent",
	"primary",
	"secondary",
	"success",
	"warning",
	"danger",
	"info",
	"white",
	"transparent",
	"bordered",
	"transparent bordered",
	"background-pulse",
];

/**
 * A look goes in as bare attributes, so "transparent bordered" sets two at once. The empty look
 * has no name to show, hence the fallback: buttons("disabled") starts with a disabled button
 * labelled "plain".
 */
const buttons = (state: string) =>
	looks
		.map((look) => `<kv-button ${look} ${state}>${look || "plain"}</kv-button>`)
		.join(" ");

export default {
	title: "Button and link",
	examples: {
		Looks: buttons(""),
		Disabled: buttons("disabled"),
		"In colours of the host's own": `<kv-button accent style="--button-fill:transparent;--button-text:var(--ink);--button-line:var(--line-strong)">New tournament</kv-button>`,
		Loading: `<kv-button accent loading>Enter for ₹ 50</kv-button> <kv-button bordered loading>Save team</kv-button>`,
		Shapes: `<kv-button accent rounded>Rounded</kv-button>
			<kv-button primary class="small">Small</kv-button>
			<kv-button bordered focus-highlight>Bold</kv-button>
			<kv-button bordered><kv-icon name="ui--filtering"></kv-icon> Filter</kv-button>
			<kv-button transparent title="Close"><kv-icon name="ui--cross"></kv-icon></kv-button>`,
		"As wide as there is room": `<kv-button accent bloat>Enter the tournament</kv-button>`,
		"A long text": `<kv-button primary style="max-width:220px">Auszahlungsmethode auf einem anderen Konto hinterlegen</kv-button>`,
		Links: `<kv-button primary href="#there">A button that leads somewhere</kv-button>
			<kv-button href="#unset-route">Nowhere</kv-button>
			<p>You have <kv-link href="#there" style="text-decoration:underline">three tickets</kv-link> left.</p>`,
	},
} satisfies Control;
