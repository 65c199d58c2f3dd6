/**
 * The record classes of bets, for the screens that show some. Import them from here: their relations
 * lead from one to the next, so that all have to be there.
 */

export { Bet } from "./bet";
export { BetSlip } from "./bet-slip";
export { Book } from "./book";
export { Odds } from "./odds";
export { OddsExchange } from "./odds-exchange";
export { ProxyBook } from "./proxy-book";
export { ProxyOdds } from "./proxy-odds";
