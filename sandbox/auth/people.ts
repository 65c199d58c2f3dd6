/*
 * Yields the people of the sample data, whom the seed of the accounts turns into accounts, game
 * users and wallets. First come the fixed ones, who share a password and each show a certain
 * state; then a crowd drawn at random, without passwords. One set of names spans both groups, so
 * no user name comes twice.
 */
import { HOUR } from "../frame/clock";
import type { World } from "../frame/world";
import type { Account } from "./accounts";
import { hash } from "./password";

/** The password of every account that one can sign in with. */
export const PASSWORD = "Kelvane1";

/** How many others play along: they fill the tournaments. */
const CROWD = 2400;

type Person = Pick<Account, "email" | "username" | "role"> &
	Partial<Account> & {
		/** In the games; the auth id is 1000 more. */
		id?: number;
		/**
		 * What the main account in the wallet starts with.
		 */
		balance: number;
		/**
		 * Becomes the time of registration and, unless the person brings a `confirmedAt`, that of
		 * confirmation.
		 */
		daysAgo: number;
	};

const home = {
	dateOfBirth: "1990-05-01",
	address: "12 Harbour Road",
	postCode: "400001",
	city: "Mumbai",
	state: "Maharashtra",
	country: "IN",
	countryName: "India",
	phoneCountryCode: "91",
	phoneNumber: "5550100",
	locale: "en",
};

/**
 * Id, role, first name, last name, balance and `$about`. The first name in lower case is also the
 * user name and the start of the e-mail address, so it must be unique like the id.
 */
const sample: [number, Account["role"], string, string, number, string][] = [
	[3, "user", "Marcus", "Lind", 500, "plays a lot, 500 in the wallet"],
	[5, "user", "Anna", "Holm", 100, "verified; a bonus, money in play"],
	[1, "user", "Oscar", "Dahl", 0, "an empty wallet"],
	[2, "user", "Ella", "Roy", 5, "5 in the wallet"],
	[7, "tester", "Tara", "Nair", 1000, "sees what is being tested"],
	[8, "support", "Sam", "Ortiz", 50, "helps players"],
	[6, "affiliate", "Felix", "Moore", 250, "brings players in"],
	[4, "admin", "Ada", "Quist", 1000, "runs the platform"],
	[9, "admin", "Vera", "Stone", 1000, "runs it for every brand"],
	[10, "user", "Ivar", "Berg", 80, "identity being checked"],
	[11, "user", "Sofia", "Lund", 60, "identity refused, suspended"],
	[16, "user", "Mira", "Kapoor", 30, "waits for the check of her identity"],
	[17, "user", "Jonas", "Vik", 25, "has sent better documents"],
	[14, "user", "Dev", "Mehta", 40, "is asked to check his personal data"],
	[15, "user", "Otto", "Prime", 40, "also needs the one-time password 123456"],
	[12, "user", "Nina", "Frost", 0, "e-mail not confirmed yet"],
	[13, "user", "Leo", "Hart", 20, "locked out"],
];

const SPRING = 15;

/**
 * What sets single people of the sample apart, by their id there, not by the auth id.
 */
const special: Record<number, Partial<Account>> = {
	2: { campaignId: SPRING },
	3: { pan: "AQLPL7741C" },
	5: { pan: "BKTPH3052M" },
	10: { pan: "CFRPB1186T" },
	11: { pan: "DWNPL6490J" },
	12: { confirmedAt: null },
	14: { confirmDetails: true },
	15: { $otp: "123456" },
	16: { pan: "EZGPK2375R" },
	17: { pan: "HYSPV8013D" },
};

/** Everybody in the sample data: those one can sign in as, then the crowd. */
export function* people(world: World): Iterable<Person> {
	// Hashed once for the whole sample, since scrypt is slow by design.
	const $password = hash(PASSWORD);
	for (const [id, role, firstName, lastName, balance, $about] of sample) {
		const username = firstName.toLowerCase();
		// Later spreads win: `special` overrides `home` and the fields above it. For id 12 its
		// `confirmedAt: null` also outlasts the seed's default, which is spread over in the same
		// way.
		yield {
			id,
			email: `${username}@example.com`,
			username,
			role,
			firstName,
			lastName,
			...home,
			balance,
			daysAgo: 60 + id,
			$password,
			$about,
			lockedAt: id === 13 ? world.clock.time() : null,
			...special[id],
			...(id === 2 && {
				$resetToken: "ellas-way-to-a-new-password",
				resetPasswordSentAt: world.clock.time(-2 * HOUR),
			}),
		};
	}

	const random = world.random("people");
	const names = new Set(sample.map(([, , name]) => name.toLowerCase()));
	// The set starts with the 17 sample names and grows by one for each new player, so the loop
	// ends after exactly 2400 of them, however many duplicates it meets.
	while (names.size < CROWD + sample.length) {
		const first = random.pick(FIRST);
		// The choices are functions so that only the picked one draws further random values.
		const username = random
			.pick([
				() => `${first}${random.pick(LAST)}`,
				() => `${first}_${random.pick(WORDS)}`,
				() => `${random.pick(WORDS)}_${first}`,
				() => `${first}${random.whole(70, 99)}`,
				() => `${random.pick(WORDS)}${random.pick(WORDS)}`,
			])()
			.slice(0, 15);
		// Two draws can give the same name, also through the cut to 15 characters; such a name is
		// dropped and drawn anew.
		if (names.has(username)) continue;
		names.add(username);
		// No id here: the sample alone has fixed ones. The campaign goes to whoever brings the set
		// to a multiple of 160, from 160 to 2400, which makes 15 players.
		yield {
			email: `${username}@players.example.com`,
			username,
			role: "user",
			firstName: capital(first),
			lastName: capital(random.pick(LAST)),
			country: random.pick(["IN", "NO", "GB", "SE", "ZA", "AU"]),
			balance: random.whole(0, 300),
			daysAgo: random.whole(20, 900),
			campaignId: names.size % 160 ? null : SPRING,
		};
	}
}

const capital = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);

/**
 * Must stand above the three lists, which call it while the module loads.
 */
const list = (names: string) => names.split(" ");

const FIRST = list(
	"aarav aditi alma amir ananya anders anja anton arjun asha astrid ben bilal carla chloe dara diya edith elias emil esha farah finn freya gita hanna hari hugo ida ines isha ivan jaya jens joanna jonas kabir kaja karin kavya kiran lars leah lena liam lila linnea lucas maja manoj marta maya meera mia milan mina nadia neha nils noor nora olav omar pia priya rafi rahul ravi rhea rohan ronja ruben saga sana sara selma siri sven tanvi theo tilda tom uma vikram vilde wim yara zara",
);
const LAST = list(
	"aas bakke bose chopra dahl das eide fjeld gill hagen iyer joshi kaur khan kumar lie lunde mehra moen nair ness ohri patel rao reddy roy sen shah singh solli strand thapar vik wold",
);
const WORDS = list(
	"ace away bench blitz bouncer cover derby doosra drive dugout eleven final fox googly hattrick hawk kop lion midwicket nets nutmeg offside panenka pitch point punt rover scorer silly slip smash spin striker sweeper terrace tiger volley wicket winger wolf yorker",
);
