/*
 * Holds the texts of the help centre in English and Norwegian as one flat list, in which headings
 * and the articles below them are tied together by slug. On each request cms.ts numbers the
 * entries by position and turns the slug in under into the number of the parent, so a client can
 * rebuild the tree from id and parent. The import is of a type only and vanishes when compiled;
 * that keeps cms.ts, which imports this list, from forming a circle with it at run time.
 */
import type { Text } from "../cms";

/**
 * The position makes the id, counted from 301: first-steps at index 0 is 301, how-to-play is 302
 * with parent 301, and set-a-limit at index 9 is 310 with parent 309. Inserting or moving an entry
 * renumbers those behind it. The compiler doesn't check under, which is a plain string: for a slug
 * that isn't in the list, findIndex gives -1 and the parent becomes 300, an id that no article
 * has.
 */
interface Article extends Text {
	/**
	 * Has to be unique. The parent is the first entry whose slug matches, so children of a second
	 * one would end up under the first, and a query by slug would return both. A request without
	 * per_page gets ten entries, just as many as the list holds now; an eleventh would be cut off.
	 */
	slug: string;
	/** The slug of its category; a category has none. */
	under?: string;
	/** The same in Norwegian. */
	nb: Text;
}

/** The help centre, in the order to show. A page shows a content without its title. */
export const articles: Article[] = [
	{
		slug: "first-steps",
		title: "First steps",
		content: "",
		nb: { title: "De første skrittene", content: "" },
	},
	{
		slug: "how-to-play",
		under: "first-steps",
		title: "How to play",
		content: `<h2>How to play</h2>
<p>From the first pick to the final whistle it takes three steps.</p>
<ol>
<li>Choose a tournament in the <a href="/tournaments">lobby</a>.</li>
<li>Pick your players within the budget, and a captain.</li>
<li>Follow the matches. What your players do there is your score.</li>
</ol>`,
		nb: {
			title: "Slik spiller du",
			content: `<h2>Slik spiller du</h2>
<p>Fra det første valget til sluttsignalet er det tre steg.</p>
<ol>
<li>Velg en turnering i <a href="/tournaments">lobbyen</a>.</li>
<li>Velg spillere innenfor budsjettet, og en kaptein.</li>
<li>Følg kampene. Det spillerne dine gjør der, er poengene dine.</li>
</ol>`,
		},
	},
	{
		slug: "pick-a-tournament",
		under: "first-steps",
		title: "Pick a tournament",
		content: `<h2>Pick a tournament</h2>
<p>The lobby shows what is open in each sport: what it costs, what it pays and when it starts. Free games are marked <strong>Free</strong>.</p>`,
		nb: {
			title: "Velg en turnering",
			content: `<h2>Velg en turnering</h2>
<p>Lobbyen viser hva som er åpent i hver idrett: hva det koster, hva det gir, og når det starter. Gratis spill er merket <strong>Gratis</strong>.</p>`,
		},
	},
	{
		slug: "build-your-team",
		under: "first-steps",
		title: "Build your team",
		content: `<h2>Build your team</h2>
<p>You have a budget and a formation. Every player has a price; stars cost more. Choose a captain: his points count double.</p>`,
		nb: {
			title: "Sett opp laget",
			content: `<h2>Sett opp laget</h2>
<p>Du har et budsjett og en formasjon. Hver spiller har en pris, og stjerner koster mer. Velg en kaptein: Poengene hans teller dobbelt.</p>`,
		},
	},
	{
		slug: "follow-it-live",
		under: "first-steps",
		title: "Follow it live",
		content: `<h2>Follow it live</h2>
<p>Once the matches begin, your players score with everything they do on the pitch. Your rank moves with them, minute by minute.</p>`,
		nb: {
			title: "Følg med direkte",
			content: `<h2>Følg med direkte</h2>
<p>Når kampene begynner, får spillerne dine poeng for alt de gjør på banen. Plasseringen din følger dem, minutt for minutt.</p>`,
		},
	},
	{
		slug: "your-money",
		title: "Your money",
		content: "",
		nb: { title: "Pengene dine", content: "" },
	},
	{
		slug: "deposit-and-cashout",
		under: "your-money",
		title: "Deposits and withdrawals",
		content: `<h2>Deposits and withdrawals</h2>
<p>How money gets in, and out again.</p>
<h3>In</h3>
<p>Open the cashier, choose how to pay and how much. The money is in your wallet as soon as the payment is approved.</p>
<h3>Out</h3>
<p>Prove who you are once, then withdraw whenever you like, from three days after your last deposit on.</p>`,
		nb: {
			title: "Innskudd og uttak",
			content: `<h2>Innskudd og uttak</h2>
<p>Hvordan penger kommer inn, og ut igjen.</p>
<h3>Inn</h3>
<p>Åpne kassen, velg hvordan du vil betale, og hvor mye. Pengene er i lommeboken så snart betalingen er godkjent.</p>
<h3>Ut</h3>
<p>Bevis én gang hvem du er, og ta så ut når du vil, fra tre dager etter det siste innskuddet.</p>`,
		},
	},
	{
		slug: "how-long-it-takes",
		under: "your-money",
		title: "How long it takes",
		content: `<h2>How long it takes</h2>
<p>Cards and e-wallets pay in at once. Bank transfers take one to three working days.</p>`,
		nb: {
			title: "Hvor lang tid det tar",
			content: `<h2>Hvor lang tid det tar</h2>
<p>Kort og e-lommebøker betaler inn med én gang. Bankoverføringer tar én til tre virkedager.</p>`,
		},
	},
	{
		slug: "playing-safe",
		title: "Playing safe",
		content: "",
		nb: { title: "Spill trygt", content: "" },
	},
	{
		slug: "set-a-limit",
		under: "playing-safe",
		title: "Don't overdo it: set a limit",
		content: `<h2>Set a limit</h2>
<p>In your profile you can cap what you stake or lose in a week or a month, or shut yourself out altogether.</p>`,
		nb: {
			title: "Ikke overdriv: Sett en grense",
			content: `<h2>Sett en grense</h2>
<p>I profilen kan du bestemme hvor mye du satser eller taper i løpet av en uke eller en måned, eller stenge deg helt ute.</p>`,
		},
	},
];
