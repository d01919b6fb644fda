import * as v from "valibot";
import type { ShellArguments, ShellOperation } from "../host/platform";
import { findNativePlugin, type PluginOperations } from "../host/shell-plugin";
import { errorCodeOf } from "../util/error-fields";

/** The way to the phone shell's own sign-in, which keeps the account between two starts. */

const OPERATIONS = [
  "signInWithApple",
  "signInWithGoogle",
  "restoreSession",
  "refreshSession",
  "revokeSession",
  "cancelSignIn",
  "reviewLogin",
  "startGuest",
  "peekSignInTrace",
  "takeSignInTrace",
] as const;

type Optional = "peekSignInTrace" | "takeSignInTrace";

export type NativeSessionPlugin = Record<
  Exclude<(typeof OPERATIONS)[number], Optional>,
  ShellOperation
> &
  PluginOperations<Optional>;

const grantSchema = v.object({
  userId: v.pipe(v.string(), v.uuid()),
  accessToken: v.pipe(v.string(), v.minLength(1)),
  /** Seconds. */
  expiresIn: v.pipe(v.number(), v.finite(), v.gtValue(0)),
  guest: v.fallback(v.optional(v.literal(true)), undefined),
  /** What became of a guest's account when its owner signed in. */
  guestOutcome: v.fallback(v.optional(v.picklist(["promoted", "merged", "kept"])), undefined),
});

export type NativeSessionGrant = v.InferOutput<typeof grantSchema>;

/** A person left the sign-in open, or the server didn't answer it. */
class SignInTimeoutError extends Error {
  override name = "SignInTimeoutError";
  readonly code = "TIMEOUT";

  constructor() {
    super("TIMEOUT");
  }
}

/** Long enough to find a forgotten password while the system's sheet is open. */
const SHEET_TIMEOUT_MS = 200_000;
const SERVER_TIMEOUT_MS = 45_000;
const CANCEL_TIMEOUT_MS = 10_000;

export function validateNativeSessionReply(reply: unknown): NativeSessionGrant {
  const grant = v.safeParse(grantSchema, reply);
  if (!grant.success) throw new Error("INVALID_RESPONSE");
  return grant.output;
}

/** The operations as the shell has them. Apart from Google's, their replies are still unchecked. */
export function nativeSessionPlugin(): NativeSessionPlugin {
  const plugin = findNativePlugin("SanvelNativeSession", OPERATIONS);
  if (!plugin) throw new Error("UNCONFIGURED");
  const operations = OPERATIONS.filter((name) => typeof plugin[name] === "function").map(
    (name): [string, ShellOperation] => [name, async (args) => plugin[name]?.(args)],
  );
  return {
    ...(Object.fromEntries(operations) as NativeSessionPlugin),
    signInWithGoogle: () => signInWithGoogle(plugin.signInWithGoogle?.bind(plugin)),
  };
}

/** The same operations, none of which keeps a person waiting for ever. */
export function nativeSessionBridge(): NativeSessionPlugin {
  const plugin = nativeSessionPlugin();
  const limited =
    (name: keyof NativeSessionPlugin, timeoutMs: number, onTimeout?: ShellOperation) =>
    (args?: ShellArguments) =>
      withSignInTimeout(async () => plugin[name]?.(args), timeoutMs, onTimeout);
  const cancel = plugin.cancelSignIn;
  return {
    ...plugin,
    signInWithApple: limited("signInWithApple", SHEET_TIMEOUT_MS, cancel),
    signInWithGoogle: limited("signInWithGoogle", SHEET_TIMEOUT_MS, cancel),
    startGuest: limited("startGuest", SERVER_TIMEOUT_MS, cancel),
    reviewLogin: limited("reviewLogin", SERVER_TIMEOUT_MS, cancel),
    revokeSession: limited("revokeSession", SERVER_TIMEOUT_MS),
    cancelSignIn: limited("cancelSignIn", CANCEL_TIMEOUT_MS),
  };
}

export async function withSignInTimeout<T>(
  call: () => Promise<T>,
  timeoutMs: number,
  onTimeout?: () => Promise<unknown>,
): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      onTimeout?.().catch(() => {});
      reject(new SignInTimeoutError());
    }, timeoutMs);
  });
  try {
    return await Promise.race([call(), timeout]);
  } finally {
    clearTimeout(timer);
  }
}

/** Older shells have the button's code but no Google behind it. */
async function signInWithGoogle(signIn?: ShellOperation): Promise<NativeSessionGrant> {
  try {
    if (!signIn) throw new Error("UNCONFIGURED");
    return validateNativeSessionReply(await signIn());
  } catch (error) {
    const code = String(errorCodeOf(error));
    if (["UNIMPLEMENTED", "UNAVAILABLE", "UNCONFIGURED"].includes(code)) {
      throw new Error("UNCONFIGURED");
    }
    throw error;
  }
}
