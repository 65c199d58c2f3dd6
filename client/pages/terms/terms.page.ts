/*
 * Shows the terms and conditions at `/terms`; the class stays empty because `TextPage` and the
 * template from `textOf` do the work.
 */
import { factory, Template } from "../../../kvw/source/lib/component";
import { Translation } from "../../../kvw/source/services/texts/translation";
import { TextPage, textOf } from "../../components/cms-page/text-page";
import Page from "../../page";

@Page("/terms")
@Template(textOf("terms-conditions", "terms"))
@Translation("support")
export class TermsPage extends TextPage {}

export default factory(TermsPage);
