import { Form } from "../form";

/** The figures of a tournament's rules, with their limits. */
export abstract class Settings extends Form {
	/** Chooses another game type, if one is given, and works the budget out anew. */
	updateFormation(_choice?: { value?: string | undefined }) {}

	onMatchesChange(_event: { teams: number }) {}
}
