/** The age at which people may play, where it differs from 18, by country code. */
export const ageExceptions: Readonly<Record<string, number>> = { EE: 21 };
