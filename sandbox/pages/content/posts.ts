/*
 * Supplies the posts of the blog, each in English with its Norwegian version inside. On each
 * request cms.ts turns every entry into an answer: the id comes from the position, the date from
 * daysAgo, the category number from the category's slug, and the picture's address from the sport
 * and the id. Only then does it filter by slug, date, category or excluded id, reverse the list if
 * asked to, and cut it to length. No step sorts, so the order written here is the order a client
 * sees.
 */
import type { Text } from "../cms";
import type { CategorySlug } from "./categories";

/**
 * The position makes the id, counted from 101: the first entry is 101 and hello, at index 12, is
 * 113. A new post at the top therefore moves all others up by one, and their picture addresses
 * with them, because these contain the id. A request without per_page gets ten entries, 101 to
 * 110; the last three, from the-night-of-the-underdogs on, need a larger per_page or a filter that
 * lets fewer others through. Title and excerpt are plain text, encoded later: the apostrophe in
 * "Pick'em is here" leaves as a numeric entity.
 */
interface Post extends Text {
	/**
	 * Compared letter by letter with the slug in the query, and the answer is a list, so two posts
	 * with the same slug would both come back. Unlike the id it stays the same when posts are
	 * added above, which makes it the steadier way to point to a post. Both languages share it.
	 */
	slug: string;
	/**
	 * The type allows only slugs from the category table, so a misspelt one doesn't compile.
	 * cms.ts looks up the number: tactics becomes [3], and a query with categories=3 finds the
	 * five posts 101, 102, 105, 109 and 112. The count of each category is taken from this field
	 * as well: five for news and tactics, two for match-reports, one for uncategorized and none
	 * for interviews, thirteen together.
	 */
	category: CategorySlug;
	/** What its picture shows; without one there is none. */
	sport?: string;
	/**
	 * Counted back from the world's clock at each request, so the posts don't age. It has to grow
	 * from entry to entry, since ascending order is made by reversing the list, not by comparing
	 * dates. Take the post of 41 days ago: asking for what came after its date leaves those of 1,
	 * 4, 9 and 23 days. In ascending order with per_page=1 the answer is the one of 23 days, its
	 * next newer neighbour; with two entries swapped it could be another.
	 */
	daysAgo: number;
	/** The same in Norwegian. */
	nb: Text;
}

/** The newest first. Between two of them lie more than two months. */
export const posts: Post[] = [
	{
		slug: "three-bargains-for-the-weekend",
		category: "tactics",
		sport: "football",
		daysAgo: 1,
		title: "Three bargains for the weekend",
		excerpt: "Cheap, starting, and facing a leaky defence.",
		content: `<p>Every good team has two or three players that nobody talks about. Look for a full-back who takes free kicks, a winger back from injury, and a keeper with a quiet afternoon ahead.</p>
<h2>Where to look</h2>
<p>Start with the fixtures, not with the names. A modest forward against the weakest defence of the league beats a star away at the champions more often than you think.</p>`,
		nb: {
			title: "Tre røverkjøp til helgen",
			excerpt: "Billige, i startoppstillingen og mot et lekk forsvar.",
			content: `<p>Alle gode lag har to eller tre spillere som ingen snakker om. Se etter en back som tar frispark, en ving som er tilbake fra skade, og en keeper med en rolig ettermiddag foran seg.</p>
<h2>Hvor du skal lete</h2>
<p>Begynn med kampene, ikke med navnene. En beskjeden spiss mot ligaens svakeste forsvar slår en stjerne på bortebane hos mesteren oftere enn du tror.</p>`,
		},
	},
	{
		slug: "captain-or-not",
		category: "tactics",
		sport: "cricket",
		daysAgo: 4,
		title: "Who gets the armband?",
		excerpt: "Double points, double the headache.",
		content:
			"<p>An all-rounder has two ways to score. An opener has the most balls to face. Follow the pitch: flat tracks reward batters, cracked ones reward spin.</p>",
		nb: {
			title: "Hvem får bindet?",
			excerpt: "Dobbelt så mange poeng, dobbelt så mye hodebry.",
			content:
				"<p>En allrounder har to måter å score på. En åpner får flest baller. Se på banen: Et flatt underlag lønner seg for slagmenn, et sprukket for spinnere.</p>",
		},
	},
	{
		slug: "pickem-is-here",
		category: "news",
		sport: "hockey",
		daysAgo: 9,
		title: "Pick'em is here",
		excerpt: "One row, two names, one choice.",
		content:
			"<p>No budget, no formation: just say who does better tonight. Get every row right and take the top prize.</p>",
		nb: {
			title: "Pick'em er her",
			excerpt: "Én rad, to navn, ett valg.",
			content:
				"<p>Ikke noe budsjett, ingen formasjon: Si bare hvem som gjør det best i kveld. Får du alle radene riktig, er toppremien din.</p>",
		},
	},
	{
		slug: "a-new-season-begins",
		category: "news",
		sport: "cricket",
		daysAgo: 23,
		title: "A new season begins",
		excerpt: "Ten teams, two hundred players, one trophy.",
		content:
			"<p>The first round is open. Season-long tournaments take entries until the first ball.</p>",
		nb: {
			title: "En ny sesong begynner",
			excerpt: "Ti lag, to hundre spillere, ett trofé.",
			content:
				"<p>Den første runden er åpen. Turneringer over hele sesongen tar imot lag fram til første ball.</p>",
		},
	},
	{
		slug: "how-we-price-players",
		category: "tactics",
		sport: "basket",
		daysAgo: 41,
		title: "How we price players",
		excerpt: "Form in, reputation out.",
		content:
			"<p>Prices follow points, not headlines. A player who delivers three rounds in a row gets dearer. Buy early, and keep half of the rise when you sell.</p>",
		nb: {
			title: "Slik priser vi spillerne",
			excerpt: "Form teller, rykte gjør ikke.",
			content:
				"<p>Prisene følger poengene, ikke overskriftene. En spiller som leverer tre runder på rad, blir dyrere. Kjøp tidlig, og behold halve stigningen når du selger.</p>",
		},
	},
	{
		slug: "welcome",
		category: "news",
		sport: "golf",
		daysAgo: 70,
		title: "What's new on the blog",
		excerpt: "News, numbers & the odd bad pun.",
		content:
			"<p>We write when we have something to say. Good luck out there.</p>",
		nb: {
			title: "Hva er nytt på bloggen?",
			excerpt: "Nyheter, tall og et og annet dårlig ordspill.",
			content: "<p>Vi skriver når vi har noe å si. Lykke til der ute.</p>",
		},
	},
	{
		slug: "short-maintenance",
		category: "uncategorized",
		daysAgo: 96,
		title: "A short night shift",
		excerpt: "We change a few cables on Tuesday.",
		content:
			"<p>Between two and three in the morning the site rests for some minutes. No tournament starts in that hour, and no team gets lost.</p>",
		nb: {
			title: "En kort nattevakt",
			excerpt: "Vi bytter noen kabler på tirsdag.",
			content:
				"<p>Mellom klokken to og tre om natten hviler siden i noen minutter. Ingen turnering starter i den timen, og ingen lag blir borte.</p>",
		},
	},
	{
		slug: "a-final-for-the-ages",
		category: "match-reports",
		sport: "football",
		daysAgo: 118,
		title: "A final for the ages",
		excerpt: "Five goals, two penalties, one very tired keeper.",
		content:
			"<p>Nobody had the substitute in his team who decided it in the last minute. Almost nobody: eleven managers did, and one of them won the evening with his vice captain.</p>",
		nb: {
			title: "En finale for historiebøkene",
			excerpt: "Fem mål, to straffer, én svært sliten keeper.",
			content:
				"<p>Ingen hadde innbytteren som avgjorde i siste minutt, på laget sitt. Nesten ingen: Elleve managere hadde det, og én av dem vant kvelden med visekapteinen sin.</p>",
		},
	},
	{
		slug: "winter-is-for-sprinters",
		category: "tactics",
		sport: "cc_ski",
		daysAgo: 190,
		title: "Winter is for sprinters",
		excerpt: "Short races, many points, little time to think.",
		content:
			"<p>A sprint day has more heats than a distance race has kilometres. Whoever reaches the final has scored four times by then.</p>",
		nb: {
			title: "Vinteren er for sprinterne",
			excerpt: "Korte løp, mange poeng, lite tid til å tenke.",
			content:
				"<p>En sprintdag har flere heat enn et distanseløp har kilometer. Den som når finalen, har scoret fire ganger før den tid.</p>",
		},
	},
	{
		slug: "play-with-a-limit",
		category: "news",
		daysAgo: 221,
		title: "Play with a limit",
		excerpt: "Decide today what you can lose tomorrow.",
		content:
			"<p>In your profile you can now set what you stake or lose in a week or a month. Once it is set, only time lifts it.</p>",
		nb: {
			title: "Spill med en grense",
			excerpt: "Bestem i dag hva du kan tape i morgen.",
			content:
				"<p>I profilen kan du nå bestemme hva du satser eller taper i løpet av en uke eller en måned. Når grensen er satt, er det bare tiden som løfter den.</p>",
		},
	},
	{
		slug: "the-night-of-the-underdogs",
		category: "match-reports",
		sport: "basket",
		daysAgo: 268,
		title: "The night of the underdogs",
		excerpt: "Three home defeats that nobody had on the card.",
		content:
			"<p>The favourites lost by 21, 14 and one single point. The cheapest centre of the round brought more than the three dearest guards together.</p>",
		nb: {
			title: "Natten da de små vant",
			excerpt: "Tre hjemmetap som ingen hadde på kupongen.",
			content:
				"<p>Favorittene tapte med 21, 14 og ett eneste poeng. Rundens billigste center ga mer enn de tre dyreste guardene til sammen.</p>",
		},
	},
	{
		slug: "reading-the-wind",
		category: "tactics",
		sport: "golf",
		daysAgo: 315,
		title: "Reading the wind",
		excerpt: "Early starters, late winners.",
		content:
			"<p>On the coast the wind gets up at noon. Look at the starting times before you look at the ranking: two quiet hours are worth three strokes.</p>",
		nb: {
			title: "Les vinden",
			excerpt: "Tidlig ute, sent i mål.",
			content:
				"<p>Ved kysten blåser det opp ved middagstid. Se på starttidene før du ser på rankingen: To rolige timer er verdt tre slag.</p>",
		},
	},
	{
		slug: "hello",
		category: "news",
		sport: "cricket",
		daysAgo: 402,
		title: "Hello!",
		excerpt: "We have opened.",
		content:
			"<p>One sport, one league and forty-one players on the first evening. Thank you for being one of them.</p>",
		nb: {
			title: "Hei!",
			excerpt: "Vi har åpnet.",
			content:
				"<p>Én idrett, én liga og førtien spillere den første kvelden. Takk for at du var en av dem.</p>",
		},
	},
];
