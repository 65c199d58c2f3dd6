import { BonusCode } from "../../models/tillora/bonus-code";

/** Between the last letter and the question whether the wallet knows the code. */
const PAUSE = 300;

/** The bonus of a deposit: what its field says, and the code that the wallet knows by that. */
export class Bonus {
	name = "";
	code: BonusCode | undefined;
	/** The wallet hasn't said yet what it thinks of the text. */
	isChecking = false;
	/** Nobody knows whether there is such a code. */
	hasFailed = false;

	#timer: ReturnType<typeof setTimeout> | undefined;
	/** Counts the texts: an answer to an earlier one is of no interest. */
	#turn = 0;

	constructor(readonly changed: () => void) {}

	#set(name: string, code?: BonusCode) {
		clearTimeout(this.#timer);
		this.#turn++;
		this.name = name;
		this.code = code;
		this.isChecking = false;
		this.hasFailed = false;
	}

	type(name: string) {
		this.#set(name);
		if (name.trim()) {
			this.isChecking = true;
			this.#timer = setTimeout(() => this.#check(), PAUSE);
		}
		this.changed();
	}

	async #check() {
		// A code that was copied often brings blanks along.
		const name = this.name.trim();
		const turn = this.#turn;
		const isCurrent = () => turn === this.#turn;
		try {
			const { bonusCode } = await BonusCode.post("check", { name });
			if (isCurrent()) this.code = bonusCode;
		} catch (error) {
			console.warn(error);
			if (isCurrent()) this.hasFailed = true;
		}
		if (!isCurrent()) return;
		this.isChecking = false;
		this.changed();
	}

	/** Takes the code that everybody is offered, unless another is typed meanwhile. */
	async offer() {
		const turn = this.#turn;
		try {
			const { bonusCode } = await BonusCode.load("auto_populatable", {
				$reload: true,
			});
			if (!bonusCode || turn !== this.#turn) return;
			this.#set(bonusCode.name, bonusCode);
			this.changed();
		} catch (error) {
			console.warn(error);
		}
	}

	stop() {
		this.#set("");
	}
}
