import { type Answer, intentionOf } from "../../lib/model";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../emitter";
import { isUnsent } from "../network/failure";
import { serverNow } from "../network/server-time";
import { failureText } from "../overlays/notify";
import dates from "../texts/dates";
import { AS_TYPED, sumText } from "../texts/money";
import type { Translate } from "../texts/translation";
import { pay, type Till, type Words } from "./pay";
import type { Outcome } from "./send";
import { stateAt } from "./state";

/** The wallet's clock and ours may differ by so many milliseconds. */
const TOLERANCE = 2000;

/** What tells apart two accounts that money comes from or goes to. */
const ACCOUNT = [
	"providerId",
	"accountId",
	"iban",
	"swift",
	"bankName",
	"bankAddress",
	"accountNumber",
	"accountHolder",
] as const;

type Taken = Answer<WalletRecords>;

interface Wizard extends Till {
	t: Translate;
}

const plain = (value: unknown) =>
	String(value ?? "")
		.replace(/\s/g, "")
		.toUpperCase();

/** Whether one that was made before moves the same sum in the same way. Not all that was sent comes back. */
const isSame = (made: TransactionRequest, wanted: TransactionRequest) =>
	Number(made.amount) === Number(wanted.amount) &&
	ACCOUNT.every(
		(name) => !made[name] || plain(made[name]) === plain(wanted[name]),
	);

/** Whether a deposit still waits for its payer at the provider's page. */
const canGoOn = ({ operation, status, url }: TransactionRequest): boolean =>
	operation === "deposit" && !!url && /^(requested|pending)$/.test(status);

/** The wallet repeats its first answer. What has become of the request since goes into its record. */
const refresh = (made: TransactionRequest): Promise<boolean> =>
	made.load({ $reload: true }).then(
		() => true,
		(error) => {
			console.warn(error);
			return false;
		},
	);

/** Makes a request, unless it is already made. A deposit that nobody has paid stands in nobody's way. */
async function save(
	wanted: TransactionRequest,
	isEarlier: (made: TransactionRequest) => boolean,
): Promise<Taken> {
	const answer = await wanted.save();
	const made = answer.transactionRequest;
	const isRepeated = intentionOf(answer)?.isRepeated;
	if (!made || !isRepeated || !isEarlier(made)) return answer;
	// Another press would make a new one by now.
	wanted.$isSubmitting = true;
	const isKnown = await refresh(made);
	wanted.$isSubmitting = false;
	const isDeclined =
		made.operation === "deposit" && stateAt(made.status) === "declined";
	const isLeft = isKnown && canGoOn(made) && !isSame(made, wanted);
	return isDeclined || isLeft ? wanted.save() : answer;
}

/** Tells of one that was made before in place of the wanted one, which another press makes. */
function earlierText(
	t: Translate,
	made: TransactionRequest | undefined,
	wanted: TransactionRequest,
): string {
	if (!made) return "";
	const { accountNumber, amount, createdAt, iban, provider, status } = made;
	return t(`earlier.${stateAt(status) ?? "pending"}`, {
		amount: sumText(t, Number(amount), AS_TYPED),
		place: iban || accountNumber || provider?.name,
		time: dates(createdAt).format("HH:mm"),
		wanted: sumText(t, Number(wanted.amount), AS_TYPED),
	});
}

/**
 * Asks the wallet for a deposit or a withdrawal. It is done when it is made now, or was made before and
 * nobody has heard of it.
 */
export async function transfer(
	wizard: Wizard,
	wanted: TransactionRequest,
	refused: Words<Taken>["refused"] & {},
): Promise<Outcome<Taken>> {
	const { t } = wizard;
	const askedAt = serverNow();
	const isEarlier = ({ createdAt }: TransactionRequest) =>
		Date.parse(createdAt) < askedAt - TOLERANCE;
	const outcome = await pay(wizard, () => save(wanted, isEarlier), {
		words: {
			unanswered: t("unanswered"),
			unknown: t("unknown"),
			other: ({ transactionRequest }) =>
				earlierText(t, transactionRequest, wanted),
			refused: (failure) =>
				isUnsent(failure) ? failureText(failure) : refused(failure),
		},
		isWanted: ({ transactionRequest: made }, isFromElsewhere) =>
			!!made &&
			isSame(made, wanted) &&
			(!isFromElsewhere || canGoOn(made) || !isEarlier(made)),
	});
	// Whatever has become of it, those who list payments ask again.
	emitter.emit("payment:sent");
	return outcome;
}
