import "../../components/token/token.component";
import { e } from "../../../kvw/source/lib/e";
import emitter from "../../../kvw/source/services/emitter";
import modal from "../../../kvw/source/services/overlays/modal";
import { dashboardLink } from "../../../kvw/source/services/tournaments/tournament-links";
import { blurBehind } from "../../services/blur";
import { CreationPage, type Saved } from "./creation-page";
import { keep, kept } from "./kept-form";

/**
 * It shows the invitation to a private tournament, and leads on to every new one. Operators stay, and can
 * begin the next one with what the last one had.
 */
export abstract class KeepingPage extends CreationPage {
	/** The last form of this kind. */
	get saved() {
		return kept(this.kind);
	}

	async finish({ tournament, token }: Saved) {
		tournament.token = token;
		const { form } = this;
		const draft = form?.tournament;
		if (token) {
			emitter.emit("user:account", { tournament });
			const isOver = await this.#invite({ tournament, token });
			if (!isOver) return;
		}
		// Whoever has gone elsewhere meanwhile, or to the next form, stays there.
		if (!this.isConnected || form?.tournament !== draft) return;
		const { user } = this;
		if (user?.role === "admin" || !(user || token)) {
			if (!token) this.#beginAgain();
			return;
		}
		const isHost = Boolean(token) && user?.role === "affiliate";
		this.leadOn(isHost ? dashboardLink(tournament) : `/enter/${tournament}`);
	}

	/** Whether the page leads on when the invitation is dismissed, by its cross or a press beside it. */
	protected readonly leadsOn: boolean = true;

	#invite(saved: Saved): Promise<boolean> {
		const dialog = blurBehind(modal(e("kv-token", saved)));
		return Promise.resolve(dialog).then(
			() => true,
			() => this.leadsOn,
		);
	}

	#beginAgain() {
		const { form } = this;
		if (!form) return;
		keep(form);
		form.attached();
		form.render();
		form.picker?.reset();
		this.render();
	}

	loadSaved() {
		const { form, saved } = this;
		if (saved) form?.restore(saved);
	}
}
