import { isGuestSession, resolveSession } from "../session/scope";
import {
  NativeOperationUnavailableError,
  notifySectionUnavailable,
} from "../telemetry/section-unavailable";
import { ApiRequestError } from "./errors";
import type { Service } from "./origins";

/** The table of what the phone apps may ask. Nobody else has to load it. */
export const loadNativeRoutes = () => import("./native-operations");

/** Where a phone app finds an operation. Unless it asks in silence, the person hears of a gap. */
export async function findNativePath(
  path: string,
  method: string | undefined,
  isSilent = false,
): Promise<string> {
  const { nativeOperationPath } = await loadNativeRoutes();
  try {
    return nativeOperationPath(path, method);
  } catch (error) {
    if (error instanceof NativeOperationUnavailableError && !isSilent) notifySectionUnavailable();
    throw error;
  }
}

/** Guests of the phone apps may do a few things before they sign in. The rest asks them to. */
export async function assertGuestAllowed(
  service: Service,
  method = "GET",
  path: string,
): Promise<void> {
  if (!isGuestSession()) return;
  const { guestRequestListed } = await loadNativeRoutes();
  if (!guestRequestListed(service, method, path)) {
    throw new ApiRequestError(403, "Sign in first", "GUEST_SIGN_IN_REQUIRED");
  }
}

/** True when the phone app has no way to read this path; other hosts can read them all. */
export async function nativeRouteMissing(token: string, path: string): Promise<boolean> {
  if (resolveSession(token)?.provider !== "native") return false;
  return !(await loadNativeRoutes()).supportsNativeOperation(path);
}

/** For what is loaded ahead: does nothing where the path can't be read, and never fails. */
export async function runIfNativeRouteExists(
  token: string,
  path: string,
  task: () => unknown,
): Promise<void> {
  try {
    if (!(await nativeRouteMissing(token, path))) await task();
  } catch {
    // Whoever needs it will ask again.
  }
}
