/*
 * Builds the markup of three banners, keyed by the file that each becomes: a side on the oval, a
 * ranking, and a scoreboard with three events. The rows above each template turn into elements in
 * the order in which they stand, and nothing sorts them. Club numbers go to clubShirt and
 * clubCrest, which wrap them round the number of clubs. The sheet sets these strings as innerHTML,
 * so names count as markup and are not escaped.
 */
import { clubCrest, clubShirt } from "./cricket";

/** Places on the ground in per cent: name, points, club. */
const lineUp: [
	x: number,
	y: number,
	name: string,
	points: number,
	club: number,
][] = [
	[50, 10, "Malekar", 46, 2],
	[20, 25, "Harovani", 71, 0],
	[40, 32, "Niliwal", 38, 1],
	[60, 32, "Yugiwal", 94, 2],
	[80, 25, "Ojegaon", 22, 3],
	[27, 55, "Tarkappa", 63, 4],
	[73, 55, "Hariwal", 57, 1],
	[13, 80, "Bhavegaon", 30, 5],
	[38, 83, "Shilwade", 85, 0],
	[62, 83, "Parvegaon", 41, 3],
	[87, 80, "Keshappa", 18, 4],
];

/**
 * Pitch and ellipses share the centre 300, 280: the pitch spans 268 to 332 across and 190 to 370
 * down.
 */
const ground = `<svg class="oval" viewBox="0 0 600 560">
	<ellipse cx="300" cy="280" rx="298" ry="278" fill="#1d7a52"/>
	<ellipse cx="300" cy="280" rx="282" ry="262" fill="#228a5d" stroke="#fff" stroke-opacity=".55" stroke-width="3"/>
	<ellipse cx="300" cy="280" rx="160" ry="170" fill="#279a69" stroke="#fff" stroke-opacity=".35" stroke-width="3" stroke-dasharray="9 11"/>
	<path d="M268 190h64v180h-64z" fill="#d9c08c"/>
	<path d="M262 206h76M262 354h76M268 190v180M332 190v180" stroke="#fff" stroke-width="3"/>
</svg>`;

/**
 * The C goes by place in the list, not by name: index 3 is Yugiwal, at left 60% and top 32%. A row
 * put in before it would hand the C to another player.
 */
const player = (
	[x, y, name, points, club]: (typeof lineUp)[number],
	index: number,
) => `<div class="player" style="left:${x}%;top:${y}%">
	${clubShirt(club)}${index === 3 ? "<i>C</i>" : ""}
	<b>${name}</b><span>${points}</span>
</div>`;

/**
 * The rank is the index plus one, so points must fall from row to row.
 */
const ranks: [name: string, points: number, prize: string, club: number][] = [
	["aarav_19", 642, "₹5,000", 0],
	["Kite Runner", 631, "₹2,500", 1],
	["nandini", 618, "₹1,200", 2],
	["SlowLeftArm", 604, "₹600", 4],
	["marcus", 597, "₹600", 3],
	["Third Umpire", 588, "₹300", 5],
];

const events: [name: string, what: string, points: string, club: number][] = [
	["Yugiwal", "6", "+8", 2],
	["Shilwade", "W", "+25", 0],
	["Hariwal", "4", "+5", 1],
];

export const banners = {
	"banner1.png": `${ground}${lineUp.map(player).join("")}`,
	"banner3.png": `<ol class="ranks">${ranks
		.map(
			([name, points, prize, club], index) => `<li>
		<b>${index + 1}</b><span class="face">${clubShirt(club)}</span>
		<span class="name">${name}</span><span class="prize">${prize}</span><strong>${points}</strong></li>`,
		)
		.join("")}</ol>`,
	"banner2.png": `<div class="board">
		<div class="side">${clubCrest(2, "CHC")}<strong>184</strong><small>/5</small></div>
		<div class="overs"><i></i>18.2</div>
		<div class="side">${clubCrest(0, "AMA")}<strong>161</strong><small>/7</small></div>
	</div>
	${events
		.map(
			([name, what, points, club]) => `<div class="event">
		<span class="ball">${what}</span>${clubShirt(club)}<b>${name}</b><strong>${points}</strong></div>`,
		)
		.join("")}`,
};
