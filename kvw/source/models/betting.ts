/**
 * The record classes of bets, for the screens that use them by name. Their relations lead from one to
 * the next, so whichever is loaded brings this module and with it the others.
 */

export { Bet } from "./bet";
export { BetSlip } from "./bet-slip";
export { Book } from "./book";
export { Odds } from "./odds";
export { OddsExchange } from "./odds-exchange";
export { ProxyBook } from "./proxy-book";
export { ProxyOdds } from "./proxy-odds";
