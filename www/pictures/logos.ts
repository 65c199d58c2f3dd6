/*
 * Gives the markup of the logos and of the sign-in background, keyed by the file that each
 * becomes. Drawings go in as SVG, names as spans made by word, whose style tells one from another.
 * The sheet merges these keys with those of the other pictures, where a later entry replaces an
 * earlier one of the same name.
 */
import mark from "../assets/icon.svg?raw";

/**
 * The text goes in unescaped, which lets a name bring bold parts or a line break of its own.
 */
const word = (text: string, style = "") =>
	`<span style="${style}">${text}</span>`;
/**
 * It ends without a semicolon, so whoever adds to it puts one first, as dravon does for its
 * italics.
 */
const display = "font-family:var(--font-display);font-weight:800";

/**
 * Serves twice: alone as the cricket icon, and after the ground in the sign-in background. A
 * radius of 46 around 48 leaves a margin of 2 in the box of 96.
 */
const ball = `<svg viewBox="0 0 96 96">
	<circle cx="48" cy="48" r="46" fill="#ff8a1f"/>
	<path d="M48 2a46 46 0 0 1 0 92 46 46 0 0 0 22-16 46 46 0 0 0 10-30A46 46 0 0 0 70 18 46 46 0 0 0 48 2Z" fill="#e06a00"/>
	<path d="M30 7c14 24 14 58 0 82M40 4c15 26 15 62 0 88" fill="none" stroke="#fff" stroke-width="3" stroke-dasharray="5 5"/>
	<path d="M35 5c15 25 15 61 0 86" fill="none" stroke="#fff" stroke-width="3"/>
</svg>`;

/** White on nothing: they stand on the dark footer. */
export const logos = {
	"logo.png": `${mark}${word("Kelvane", display)}`,
	"lumora/logo-256.png": mark,
	"lumora/cricket-icon.png": ball,
	"lumora/login-bg.jpg": `<svg viewBox="0 0 900 1100">
		<path d="M0 0h900v1100H0z" fill="#0f4c39"/>
		<ellipse cx="700" cy="640" rx="660" ry="760" fill="#1d7a52"/>
		<ellipse cx="700" cy="640" rx="630" ry="730" fill="#228a5d" stroke="#fff" stroke-opacity=".55" stroke-width="6"/>
		<ellipse cx="700" cy="640" rx="380" ry="470" fill="#279a69" stroke="#fff" stroke-opacity=".35" stroke-width="6" stroke-dasharray="22 26"/>
		<path d="M625 380h150v520H625z" fill="#d9c08c"/>
		<path d="M610 430h180M610 850h180M625 380v520M775 380v520" stroke="#fff" stroke-width="6"/>
	</svg>${ball}`,
	"paytype_visa.png": word("VISA", "font-style:italic;font-weight:850"),
	"paytype_master.png": `<i></i><i></i>${word("mastercard", "font-weight:600")}`,
	"paytype_neteller.png": word("NETELLER", "font-weight:800"),
	"paytype_paysafe.png": word("paysafe<b>card</b>", "font-weight:500"),
	"paytype_skrill.png": word("Skrill", "font-weight:850"),
	"lumora/dravon_logo.png": word("dravon", `${display};font-style:italic`),
	"lumora/mga_logo.png": word("MGA", display),
	"lumora/gambling_logo.png": word(
		"Gambling<br>Commission",
		"font-size:10px;line-height:1.1;font-weight:700",
	),
	"gamtalk.png": word("Gam<b>Talk</b>", "font-weight:400"),
	"gaming-aware.png": word("Gambling<b>Aware</b>", "font-weight:400"),
	"orrin-logo.png": word("ORRIN", display),
};
