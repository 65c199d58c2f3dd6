/*
 * Serves the privacy text at its own address; the template comes from textOf and the behaviour
 * from TextPage.
 */
import { factory, Template } from "../../../kvw/source/lib/component";
import { Translation } from "../../../kvw/source/services/texts/translation";
import { TextPage, textOf } from "../../components/cms-page/text-page";
import Page from "../../page";

@Page("/privacy")
@Template(textOf("privacy-policy", "privacy"))
@Translation("support")
export class PrivacyPage extends TextPage {}

export default factory(PrivacyPage);
