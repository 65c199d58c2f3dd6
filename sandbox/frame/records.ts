import type { Collection } from "./collection";

/**
 * The records of the three APIs, by the name of their collection. Each resource
 * module adds its own:
 *
 *     declare module "../frame/records" {
 *     	interface GameRecords { banners: Banner }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: the resource modules fill it
export interface GameRecords {}
// biome-ignore lint/suspicious/noEmptyInterface: the resource modules fill it
export interface WalletRecords {}
// biome-ignore lint/suspicious/noEmptyInterface: the resource modules fill it
export interface AuthRecords {}

export interface Records {
	game: GameRecords;
	wallet: WalletRecords;
	auth: AuthRecords;
}

export type Api = keyof Records;

export interface Entry {
	id: number;
}

/** What a record type has for a collection's name. */
export type Row<
	A extends Api,
	N extends keyof Records[A],
> = Records[A][N] extends Entry ? Records[A][N] : never;

export type Collections<A extends Api> = {
	readonly [N in keyof Records[A]]: Collection<Row<A, N>>;
};
