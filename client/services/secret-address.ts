/**
 * Whether an address lets in whoever knows it: a mail's link, the end of a social sign-in, an invitation.
 * Nobody else's script may read it; `nginx.example.conf` keeps it out of the log.
 */
export const isSecret = (path: string): boolean =>
	/^\/(auth\/go|reset|signup\/confirm|challenge|participate\/(?!\d+(\/|$)))/.test(
		path,
	);
