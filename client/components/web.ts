/** The elements that frame the website's page: one import for each tag that it places. */
export {};
