/*
 * Maps a dialog's state to its shadow tree: styles, an overlay, and in it the box with an optional
 * header and the slotted content. It only reads the flags, so the modal renders again after
 * changing them, and it finds the box by its class `modal` for focus, width and clicks beside it.
 */
import { $ } from "../../lib/template";
import { dialogCross } from "../../services/overlays/dialog-cross";
import type { Modal } from "./modal";
import css from "./style.css?inline";

export default (modal: Modal) => {
	const { header, isClosing, isOpen, isOpening, isUnread: unread } = modal;
	const phase = {
		"modal-is-opening": isOpening,
		"modal-is-closing": isClosing,
	};
	// Closing clears isOpen at once, so isClosing keeps the overlay visible for the 300 ms until
	// the end.
	const hidden = !isOpen && !isClosing;
	return [
		$("style", {}, [css]),
		$("div", { class: ["modal-overlay", phase, { unread }], hidden }, [
			$(
				"div",
				{
					class: [
						"modal",
						phase,
						{ primary: modal.primary, "no-animation": modal.noAnimation },
					],
					role: "dialog",
					tabindex: -1,
					"aria-label": header ?? modal.label,
				},
				[
					header &&
						$(
							"header",
							{
								class: [
									"dialog-head",
									"modal-header",
									{ betslipHeader: modal.betslipId },
								],
							},
							[
								$("h2", { class: "title modal-title" }, [header]),
								dialogCross(modal.t),
							],
						),
					$("div", { class: "kv-modal-content" }, [$("slot")]),
				],
			),
		]),
	];
};
