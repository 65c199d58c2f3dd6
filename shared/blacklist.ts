/** The Indian states in which users may not reside. */
export const blacklist: readonly string[] = [
	"Assam",
	"Odisha",
	"Telangana",
	"Sikkim",
];
