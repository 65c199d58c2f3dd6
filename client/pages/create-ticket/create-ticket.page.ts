/*
 * Puts the ticket form on an address that asks for the "admin" role; the class keeps only its
 * texts, as the organism does the work.
 */
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/** Where administrators give tickets. */
@Page("/create-ticket", {}, { role: "admin" })
@Template(template)
@Translation("create_ticket")
export class CreateTicketPage extends ComponentElement {
	declare t: Translate;
}

export default factory(CreateTicketPage);
