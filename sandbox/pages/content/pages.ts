/*
 * Supplies the terms and the privacy text, each in English with its Norwegian version inside.
 * cms.ts numbers them by position, 11 and 12, dates both 200 days back, and answers with the list
 * or with one of them by id. The title is encoded on the way out, while content is sent as it
 * stands and has to be valid HTML already.
 */
import type { Text } from "../cms";

/**
 * Links such as #money in a content jump to the id of a heading in the same content. Each language
 * brings its own headings, so a renamed or dropped id needs its links changed in that language
 * too; the Norwegian terms have no fair-play heading and don't link to one.
 */
interface Page extends Text {
	/**
	 * Finds the page through the slug query, whatever its position and id.
	 */
	slug: string;
	/** The same in Norwegian. */
	nb: Text;
}

/** Texts of law and of the company. */
export const pages: Page[] = [
	{
		slug: "terms-conditions",
		title: "Terms and conditions",
		content: `<p>These are the rules between you and us. They are short on purpose: read them once, then go and play. In a hurry? Go to <a href="#money">money</a> or <a href="#fair-play">fair play</a>.</p>
<h2 id="account">Your account</h2>
<p>You are at least 18 years old, you live where skill games are allowed, and you have one account in your own name. Keep your password to yourself: what happens with it counts as done by you.</p>
<h2 id="playing">Playing</h2>
<p>An entry is binding once the tournament has started. Scores follow the official statistics of each match. When a match is called off, its players score nothing. When a tournament is called off, everybody gets the entry fee back.</p>
<h2 id="money">Money</h2>
<p>Deposits are yours to play with, winnings are yours to keep. Before the first withdrawal we check who you are. You can set a limit for yourself at any time in your profile.</p>
<h2 id="fair-play">Fair play</h2>
<p>No second accounts, no scripts, no arrangements with other players. We close accounts that spoil the game for others.</p>`,
		nb: {
			title: "Vilkår",
			content: `<p>Dette er reglene mellom deg og oss. De er korte med vilje: les dem én gang, og så er det bare å spille. Har du det travelt? Gå til <a href="#money">penger</a>.</p>
<h2 id="account">Kontoen din</h2>
<p>Du er minst 18 år, bor et sted der ferdighetsspill er tillatt, og har én konto i ditt eget navn.</p>
<h2 id="playing">Spillet</h2>
<p>En påmelding er bindende når turneringen har startet. Poengene følger den offisielle kampstatistikken. Blir en turnering avlyst, får alle pengene tilbake.</p>
<h2 id="money">Penger</h2>
<p>Før det første uttaket sjekker vi hvem du er. Du kan når som helst sette en grense for deg selv i profilen.</p>`,
		},
	},
	{
		slug: "privacy-policy",
		title: "Privacy",
		content: `<p>We keep what we need to run the game, and nothing more.</p>
<h2>What we keep</h2>
<p>Your name and address details, your entries and payments, and the devices you sign in with.</p>
<h2>What for</h2>
<p>To pay you, to keep the game fair, and to tell you about your teams. We don't sell your data.</p>
<h2>Your say</h2>
<p>You can see, correct and delete your data. Write to us and we answer within a week.</p>`,
		nb: {
			title: "Personvern",
			content: `<p>Vi tar vare på det vi trenger for å drive spillet, og ikke mer.</p>
<p>Navn og adresse, påmeldinger og betalinger, og enhetene du logger inn med. Du kan se, rette og slette opplysningene dine.</p>`,
		},
	},
];
