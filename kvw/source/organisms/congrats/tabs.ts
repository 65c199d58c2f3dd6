/**
 * Lists the tabs in the order they show, with their type.
 */
export const tabs = ["your_team", "betslips", "sportbook"] as const;

export type Tab = (typeof tabs)[number];
