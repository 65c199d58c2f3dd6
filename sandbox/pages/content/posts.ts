import type { Text } from "../cms";

interface Post extends Text {
	slug: string;
	category: "news" | "tactics";
	sport: string;
	daysAgo: number;
}

export const posts: Post[] = [
	{
		slug: "three-bargains-for-the-weekend",
		category: "tactics",
		sport: "football",
		daysAgo: 1,
		title: "Three bargains for the weekend",
		excerpt: "Cheap, starting, and facing a leaky defence.",
		content:
			"<p>Every good team has two or three players that nobody talks about. Look for a full-back who takes free kicks, a winger back from injury, and a keeper with a quiet afternoon ahead.</p>",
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
	},
	{
		slug: "welcome",
		category: "news",
		sport: "golf",
		daysAgo: 70,
		title: "Welcome to the blog",
		excerpt: "News, numbers and the odd bad pun.",
		content:
			"<p>We write when we have something to say. Good luck out there.</p>",
	},
];
