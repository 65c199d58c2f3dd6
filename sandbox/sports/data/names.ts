/*
 * Puts together names for people, horses and computer players from lists of words, by random
 * picks. The methods of `Names` each hand a recipe to `#fresh`, which repeats it until the name is
 * a new one and then remembers it. All kinds of names share that memory within one instance, so
 * the order of calls has a bearing on who gets which name. The same seeds in the same order give
 * the same names again.
 */
import type { Random } from "../../frame/random";

/** Family names are put together from a root and an ending, so that they belong to nobody. */
interface Naming {
	men: string[];
	women: string[];
	/**
	 * A root and an ending are joined with nothing between them, which is why the endings are in
	 * small letters.
	 */
	roots: string[];
	endings: string[];
}

/**
 * Splits at each single space: a doubled space or one at the end would put an empty name into the
 * list.
 */
const words = (text: string): string[] => text.split(" ");

/**
 * `satisfies` checks each entry but keeps the keys as they are written, from which `Origin` is
 * made. A plain type annotation with `Record<string, Naming>` would widen them to any string.
 */
const namings = {
	indian: {
		men: words(
			"Aarav Advik Arjun Devansh Dhruv Farhan Girish Harsh Imran Ishaan Jai Kabir Kiran Manav Neel Nikhil Ojas Parth Pranav Raghav Reyansh Rohan Samar Sameer Tanmay Tejas Uday Varun Vihaan Yash Yuvan Zubin",
		),
		women: words("Aditi Diya Ira Kavya Meera Naina Riya Tara"),
		roots: words(
			"Anand Bhav Chandr Dhar Elang Gaur Har Ishw Jagan Kal Lok Madh Nand Oj Pran Rudr Sarv Tark Udh Vel Yug Zor Bram Dev Kesh Mal Nil Parv Shil Tej Vasum",
		),
		endings: words("ekar ovat anthan alwade egaon appa iwal andri enkal ovani"),
	},
	english: {
		men: words(
			"Alfie Ben Callum Dominic Edwin Felix George Harvey Isaac Jude Kit Lewis Miles Nathan Oscar Perry Reece Sam Toby Wesley",
		),
		women: words("Abigail Daisy Ellen Freya Holly Ivy Maisie Ruby"),
		roots: words(
			"Arle Brack Calder Dunna Elder Farna Garra Hexle Kelm Lanwe Marble Norda Pember Ravens Stanna Thorle Wexle Whitta",
		),
		endings: words("combe stock wick shaw ridge mere bourne holt"),
	},
	nordic: {
		men: words(
			"Aksel Birk Eirik Elias Emil Filip Henrik Jonas Kasper Lasse Magnus Nils Odin Rasmus Sander Sindre Tobias Vetle",
		),
		women: words("Astrid Eline Frida Ingrid Kaja Liv Maren Signe Silje Thea"),
		roots: words(
			"Aas Bjer Brekk Dyr Eik Fjel Grim Hov Kvit Lind Myr Ros Skog Sol Stor Vest",
		),
		endings: words("vangen ehaug esater mark estolen elund ebakk edalen"),
	},
	slavic: {
		men: words(
			"Adam Bogdan Damian Filip Ivo Jakub Kamil Lukas Marek Matej Milan Ondrej Pavel Radek Stefan Tomas Viktor Zdenek",
		),
		women: words("Alena Dorota Hana Ivana Jana Lenka Petra Zuzana"),
		roots: words(
			"Brod Dvor Hrad Jar Kor Lesk Mlad Nemir Pol Rad Stan Tich Vran Zel Zbor",
		),
		endings: words("avec enkov ilin omirov atek ojev ucha ivnik"),
	},
	german: {
		men: words(
			"Anton Bastian Christoph Daniel Erik Florian Hannes Jannik Konrad Leon Moritz Niklas Paul Robin Simon Till Vincent",
		),
		women: words("Anna Carla Greta Johanna Klara Lena Marie Nele"),
		roots: words(
			"Alt Bern Dorn Eich Feld Grau Hart Kalt Lohr Mohr Rott Sand Tann Wald Wies",
		),
		endings: words("enbrecht kamper stetter lohmer wieser rieder enthal"),
	},
	iberian: {
		men: words(
			"Adrian Bruno Carlos Diego Emilio Fabio Gael Hugo Iker Joaquim Lucas Marcos Nuno Oriol Pablo Rafael Tiago Vasco",
		),
		women: words("Alba Carmen Elena Ines Lucia Marta Nuria Sofia"),
		roots: words(
			"Alb Bel Cast Corv Esp Fonz Gal Lor Mir Nav Quint Ser Torr Val Zarr",
		),
		endings: words("andero eiras uelos indo amora ontes ovar aldos"),
	},
	italian: {
		men: words(
			"Alessio Bruno Carlo Dario Elio Fabio Gianni Ivano Luca Matteo Nico Paolo Renzo Sandro Tullio Vito",
		),
		women: words("Aurora Bianca Chiara Elisa Giulia Ilaria Nora Serena"),
		roots: words("Bass Carr Dell Fior Gall Lomb Marr Pell Ross Sal Tonn Verd"),
		endings: words("andri elloni uzzato ighera ostini ombo averi"),
	},
	french: {
		men: words(
			"Alain Amadou Bastien Cedric Dorian Ibrahim Jules Kader Loic Mathis Noel Ousmane Remy Sekou Theo Yann",
		),
		women: words("Agathe Camille Elodie Fanny Jeanne Manon Noemie Zoe"),
		roots: words(
			"Amb Bou Corn Dass Fof Gaill Kour Lamb Mour Ndar Roch Sav Til",
		),
		endings: words("andou essy imbert alier aroux ouma ignac elet"),
	},
} satisfies Record<string, Naming>;

export type Origin = keyof typeof namings;

/**
 * Horses and nicknames have an empty `firstName` and carry everything in `lastName`.
 */
export interface PersonName {
	firstName: string;
	lastName: string;
}

/** Gives out names, each full name once. */
export class Names {
	/**
	 * Holds full names and last names side by side. A full name has a space after the first name,
	 * even when that is empty, so `Amber Biscuit` is kept once with a leading space and once
	 * without.
	 */
	readonly #given = new Set<string>();

	/**
	 * Each attempt takes three picks, in the order first name, root, ending. A refused name uses
	 * up three more, which shifts whatever is drawn from `random` afterwards.
	 */
	person(
		random: Random,
		origin: Origin,
		sex: "men" | "women" = "men",
	): PersonName {
		const naming = namings[origin];
		return this.#fresh(() => ({
			firstName: random.pick(naming[sex]),
			lastName: random.pick(naming.roots) + random.pick(naming.endings),
		}));
	}

	/**
	 * 22 beginnings and 20 endings allow 440 horses for one instance. With no first name to tell
	 * them apart, a repeated last name is a repeated full name, so the later attempts are no more
	 * lenient here.
	 */
	horse(random: Random): PersonName {
		return this.#fresh(() => ({
			firstName: "",
			lastName: `${random.pick(horseStarts)} ${random.pick(horseEnds)}`,
		}));
	}

	/** The name that a player of computer games goes by. */
	nick(random: Random): string {
		// The limit is 14 times 10, or 140 nicknames, for one instance.
		return this.#fresh(() => ({
			firstName: "",
			lastName: random.pick(nickStarts) + random.pick(nickEnds),
		})).lastName;
	}

	/** Avoids a last name twice while there are others. */
	#fresh(make: () => PersonName): PersonName {
		for (let attempt = 0; attempt < 1000; attempt++) {
			const name = make();
			const full = `${name.firstName} ${name.lastName}`;
			// The first 20 attempts refuse a last name that was given before; from the 21st on,
			// only the full name has to be new.
			const taken = attempt < 20 && this.#given.has(name.lastName);
			if (taken || this.#given.has(full)) continue;
			this.#given.add(full).add(name.lastName);
			return name;
		}
		// The picks are random, so this can happen while a few names are still free, once nearly
		// all are given.
		throw new Error("no names left");
	}
}

/**
 * These lists are set after the class but read only when its methods run, so no name may be asked
 * for while the module is still loading.
 */
const horseStarts = words(
	"Amber Brisk Copper Dusty Evening Frosty Gentle Hazel Ivory Juniper Kindly Lucky Marble Nimble Olive Proud Quiet Rusty Silver Tidy Velvet Windy",
);
const horseEnds = words(
	"Almanac Biscuit Cadence Drummer Ember Fiddle Gazette Harbour Inkwell Jubilee Kettle Lantern Meadow Novel Oration Parade Quarrel Riddle Sonnet Teacup",
);
const nickStarts = words(
	"Zyr Kron Vex Mirr Quar Nul Orv Tal Hex Drav Ish Plex Umb Wys",
);
const nickEnds = words("anix ivo ume adax ophir iko eth olin usk ara");
