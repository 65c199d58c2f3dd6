import { config } from "../../kvw/source/services/config";

export type Network = "facebook" | "google";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/** Web client id of the phone app's sign-in at Google. */
		clientIdAndroid?: string;
	}
}

declare module "../../kvw/source/services/page/phone-shell" {
	interface PhoneShell {
		/** The Facebook plugin. */
		facebook?: {
			login(
				permissions: string[],
			): Promise<{ authResponse?: { accessToken: string } }>;
			/** Asks the Graph API. */
			api(
				path: string,
				permissions: string[],
			): Promise<{ id?: string; email?: string }>;
		};
		/** The Google plugin. */
		google?: {
			login(options: { webClientId?: string }): Promise<{
				userId?: string;
				email?: string;
				idToken?: string;
			}>;
		};
	}
}

/**
 * Who the phone's user is at a social network. The auth API must check the network's token: anybody
 * could send another person's id.
 */
interface Identity {
	user: { userId: string; email?: string };
	token?: string;
}

const PROFILE = ["public_profile"];

async function atFacebook(): Promise<Identity | undefined> {
	const plugin = globalThis.phoneShell?.facebook;
	const { authResponse } = (await plugin?.login(PROFILE)) ?? {};
	if (!plugin || !authResponse) return undefined;
	const { id, email } = await plugin.api("/me?fields=id,email", PROFILE);
	if (!id) return undefined;
	return { user: { userId: id, email }, token: authResponse.accessToken };
}

async function atGoogle(): Promise<Identity | undefined> {
	const plugin = globalThis.phoneShell?.google;
	const webClientId = config.clientIdAndroid;
	const { userId, email, idToken } =
		(await plugin?.login({ webClientId })) ?? {};
	return userId ? { user: { userId, email }, token: idToken } : undefined;
}

/** Signs in with the phone's plugin for a network. Nothing comes back when the user gives up. */
export async function nativeSignIn(
	network: Network,
): Promise<Identity | undefined> {
	try {
		return await (network === "facebook" ? atFacebook() : atGoogle());
	} catch (error) {
		// Plugins report a cancelled sign-in as a failure.
		console.warn(error);
		return undefined;
	}
}
