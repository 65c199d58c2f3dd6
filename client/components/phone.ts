/** The elements that frame the phone's page: one import for each tag that it places. */
export {};
