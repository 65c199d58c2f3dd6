import { crest, shirt } from "../../sandbox/pictures/kit";
import { leagues } from "../../sandbox/sports/data/catalogue";

/** The clubs of the local services, so that the pictures show what the visitor finds inside. */
const clubs = leagues.find(({ sport }) => sport === "cricket")?.teams ?? [];

const club = (index: number) =>
	clubs[index % clubs.length] as (typeof clubs)[0];

export const clubShirt = (index: number): string =>
	shirt(club(index).colours, index);

export const clubCrest = (index: number, short: string): string =>
	crest(club(index).colours, index, short);
