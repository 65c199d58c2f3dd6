import type { Text } from "../cms";

interface Article extends Text {
	slug: string;
	/** The slug of its category; a category has none. */
	under?: string;
}

/** The help centre, in the order to show. */
export const articles: Article[] = [
	{
		slug: "how-to-play",
		title: "How to play",
		content: "<p>From the first pick to the final whistle.</p>",
	},
	{
		slug: "pick-a-tournament",
		under: "how-to-play",
		title: "Pick a tournament",
		content:
			"<p>The lobby shows what is open in each sport: what it costs, what it pays and when it starts. Free games are marked <strong>Free</strong>.</p>",
	},
	{
		slug: "build-your-team",
		under: "how-to-play",
		title: "Build your team",
		content:
			"<p>You have a budget and a formation. Every player has a price; stars cost more. Choose a captain: his points count double.</p>",
	},
	{
		slug: "follow-it-live",
		under: "how-to-play",
		title: "Follow it live",
		content:
			"<p>Once the matches begin, your players score with everything they do on the pitch. Your rank moves with them, minute by minute.</p>",
	},
	{
		slug: "deposit-and-cashout",
		title: "Deposits and withdrawals",
		content: "<p>How money gets in, and out again.</p>",
	},
	{
		slug: "making-a-deposit",
		under: "deposit-and-cashout",
		title: "Make a deposit",
		content:
			"<p>Open the cashier, choose how to pay and how much. The money is in your wallet as soon as the payment is approved.</p>",
	},
	{
		slug: "taking-money-out",
		under: "deposit-and-cashout",
		title: "Take money out",
		content:
			"<p>Prove who you are once, then withdraw whenever you like. Bank transfers take one to three working days.</p>",
	},
	{
		slug: "playing-safe",
		title: "Playing safe",
		content: "<p>It's a game. Keep it one.</p>",
	},
	{
		slug: "set-a-limit",
		under: "playing-safe",
		title: "Set a limit",
		content:
			"<p>In your profile you can cap what you stake or lose in a week or a month, or shut yourself out altogether.</p>",
	},
];
