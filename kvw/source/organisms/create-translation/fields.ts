/** What is being typed into one field, and how its saves stand. */
interface Field {
	/** As long as it isn't stored. */
	text?: string | undefined;
	/** What stood there when the typing began, or was sent since. */
	before?: string | undefined;
	/** The stored text that whoever types has seen. */
	known?: string | undefined;
	/** The text that was sent last, until it is stored. */
	sent?: string | undefined;
	hasFailed?: boolean;
	/** Its last save was a moment ago: another object for each. */
	flash?: object | undefined;
}

const NOTHING_TYPED = { text: undefined, before: undefined, known: undefined };

const nameOf = (locale: string, key: string) => `${locale} ${key}`;

/** What to tell somebody who is typing of the colleague whose text he would replace, after her name. */
export const overtaking = ({ value }: { value: string }): string =>
	`has ${value ? `saved “${value}”` : "emptied this text"} meanwhile. Leave the field to replace it, or press Escape to keep it.`;

/**
 * What somebody types stands apart from the stored texts: neither a colleague's save nor an import
 * undoes it.
 */
export class Fields {
	readonly #fields = new Map<string, Field>();

	/** How a field stands. */
	at(locale: string, key: string): Readonly<Field> {
		return this.#fields.get(nameOf(locale, key)) ?? {};
	}

	#change(locale: string, key: string, changes: Field): void {
		const field = { ...this.at(locale, key), ...changes };
		this.#fields.set(nameOf(locale, key), field);
	}

	/** Whether there is something that isn't stored. */
	get areInUse(): boolean {
		return [...this.#fields.values()].some(({ text }) => text !== undefined);
	}

	type(locale: string, key: string, text: string, stored: string): void {
		const { before = stored, known = stored } = this.at(locale, key);
		this.#change(locale, key, { text, before, known });
	}

	/** Whether the stored text is a colleague's, written since the typing began: a save would replace it. */
	isRivalled(locale: string, key: string, stored: string): boolean {
		const { hasFailed, known = stored, sent, text } = this.at(locale, key);
		const isSaving = sent !== undefined && !hasFailed;
		return !isSaving && ![known, text].includes(stored);
	}

	/** What was typed gives way to what is stored. */
	drop(locale: string, key: string): void {
		this.#fields.delete(nameOf(locale, key));
	}

	/**
	 * Tells whether the text of a field that is left is to be saved. Whoever has typed the old one again has
	 * changed nothing, and sees what is stored by now.
	 */
	leave(locale: string, key: string, text: string, stored: string): boolean {
		const { before = stored, hasFailed, sent } = this.at(locale, key);
		if (hasFailed || text !== before) return true;
		if (sent === undefined) this.#change(locale, key, NOTHING_TYPED);
		return false;
	}

	send(locale: string, key: string, sent: string): void {
		this.#change(locale, key, {
			text: sent,
			before: sent,
			sent,
			hasFailed: false,
			flash: undefined,
		});
	}

	fail(locale: string, key: string, sent: string): void {
		if (this.at(locale, key).sent === sent)
			this.#change(locale, key, { hasFailed: true, flash: undefined });
	}

	/** A text is stored; what was typed since stays. */
	store(locale: string, key: string, stored: string): void {
		const { sent, text } = this.at(locale, key);
		this.#change(locale, key, {
			...(text === undefined || text === stored
				? NOTHING_TYPED
				: { before: stored, known: stored }),
			...(sent === stored && { sent: undefined, hasFailed: false }),
		});
	}

	/** Marks a field as saved. The result takes the mark away, unless there is a newer one. */
	mark(locale: string, key: string): () => void {
		const flash = {};
		this.#change(locale, key, { flash });
		return () => {
			if (this.at(locale, key).flash === flash)
				this.#change(locale, key, { flash: undefined });
		};
	}
}
