/*
 * Makes the markup of three pictures: prizes to choose from, players to pick, and points as
 * columns. Each comes from a short list of rows, whose order is the order on the picture. The
 * pieces are joined with an empty string, because a list put into text would get commas between
 * them.
 */
import cricketIcon from "@mdi/svg/svg/cricket.svg?raw";
import tick from "@phosphor-icons/core/assets/bold/check-bold.svg?raw";
import plus from "@phosphor-icons/core/assets/bold/plus-bold.svg?raw";
import trophy from "@phosphor-icons/core/assets/fill/trophy-fill.svg?raw";
import { clubShirt } from "./cricket";

/**
 * The middle one, at index 1, is shown as chosen and gets the trophy.
 */
const tickets = ["₹500", "₹10,000", "₹2,500"];

const picks: [name: string, price: string, club: number, isPicked: boolean][] =
	[
		["Yugiwal", "10.5", 2, true],
		["Shilwade", "9.0", 0, true],
		["Ojegaon", "8.5", 3, false],
	];

/**
 * Each point adds 1.15 pixels of height: 94 points make about 108, 71 about 82.
 */
const scored: [name: string, points: number, club: number][] = [
	["Yugiwal", 94, 2],
	["Shilwade", 85, 0],
	["Harovani", 71, 1],
];

export const steps = {
	"lumora/pic_1.png": tickets
		.map(
			(prize, index) => `<div class="ticket${index === 1 ? " chosen" : ""}">
		<span>${index === 1 ? trophy : cricketIcon}</span><strong>${prize}</strong></div>`,
		)
		.join(""),
	"lumora/pic_2.png": `${picks
		.map(
			([name, price, club, isPicked]) => `<div class="pick">
		${clubShirt(club)}<b>${name}</b><span>${price}</span><i class="${isPicked ? "picked" : ""}">${isPicked ? tick : plus}</i></div>`,
		)
		.join("")}<div class="budget"><i></i></div>`,
	"lumora/pic_3.png": scored
		.map(
			([name, points, club]) => `<div class="column">
		<strong>${points}</strong><i style="height:${points * 1.15}px"></i>${clubShirt(club)}<b>${name}</b></div>`,
		)
		.join(""),
};
