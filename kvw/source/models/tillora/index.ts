/** The wallet's record classes. Loading this module registers them all. */
export { Account } from "./account";
export { AccountVerification } from "./account-verification";
export { Bet } from "./bet";
export { BonusActivation } from "./bonus-activation";
export { BonusCode } from "./bonus-code";
export { BonusPayout } from "./bonus-payout";
export { Campaign } from "./campaign";
export { Crm } from "./crm";
export { Document } from "./document";
export { ManualCredit } from "./manual-credit";
export { ManualDebit } from "./manual-debit";
export { PlayerActivity } from "./player-activity";
export { Pool } from "./pool";
export { Provider } from "./provider";
export { Transaction } from "./transaction";
export { TransactionRequest } from "./transaction-request";
export { User } from "./user";
