import type { TourStep } from "./progress";

interface Stops {
	/** What the first step in the team builder has besides. */
	welcome?: Partial<TourStep>;
	/** What is spoken of after the list of players: selectors, each with the number of its texts. */
	parts: Readonly<Record<string, number>>;
	/** Where the last step leads. */
	lobby: string;
}

const texts = (number: number) => ({
	titleStep: `title_${number}`,
	message: `message_${number}`,
});

const inLobby = { patternURL: "/tournaments" };
const inBuilder = { patternURL: "/participate" };

/** The road of every guided tour: from the lobby through the team builder, and back. */
export const road = ({ welcome, parts, lobby }: Stops): readonly TourStep[] => {
	const steps: Omit<TourStep, "stepNumber">[] = [
		{
			...inLobby,
			element: "center",
			...texts(0),
			icon: "tours--trophy",
			buttons: [{ href: "next", title: "start" }],
		},
		{
			...inLobby,
			element: "kv-row",
			...texts(1),
			buttons: [{ href: "next" }],
			isCovered: true,
		},
		{
			...inLobby,
			element: ".participate.ico",
			...texts(2),
			buttons: [{ href: "prev", transparent: true }],
			isCovered: true,
			isClickable: true,
		},
		{
			...inBuilder,
			element: "center",
			...texts(3),
			buttons: [{ href: "next" }],
			...welcome,
		},
		...Object.entries({
			".player-filter": 4,
			".team-membership": 5,
			".captaincy": 6,
			".reset": 7,
			".autocomplete": 8,
			...parts,
		}).map(([element, number]) => ({
			...inBuilder,
			element,
			...texts(number),
			isCovered: true,
		})),
		{
			...inBuilder,
			element: "center",
			...texts(12),
			icon: "tours--man",
			buttons: [
				{ href: "prev", transparent: true },
				{ href: lobby, title: "go_to_end" },
			],
			isCovered: true,
		},
	];
	return steps.map((step, stepNumber) => ({ stepNumber, ...step }));
};
