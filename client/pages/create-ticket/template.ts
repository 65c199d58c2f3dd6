/*
 * Draws a heading and below it the organism that creates tickets, which gets the configured
 * currency as `financial`.
 */
import { $ } from "../../../kvw/source/lib/template";
import "../../../kvw/source/organisms/create-ticket/create-ticket";
import { config } from "../../../kvw/source/services/config";
import { heading } from "../../services/heading";
import type { CreateTicketPage } from "./create-ticket.page";
import css from "./style.css?inline";

export default (page: CreateTicketPage) => [
	$("style", {}, [css]),
	heading(page, "Create Ticket"),
	$("kv-create-ticket", { financial: config.currency }),
];
