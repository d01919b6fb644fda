import { createHash, randomBytes, timingSafeEqual } from "node:crypto";

/** Nothing that lets somebody in is kept as it is: the server knows it again by its hash. */
export const hashOf = (secret: string) => createHash("sha256").update(secret).digest("base64url");

/** 32 bytes make a text of 43 characters. */
export const newSecret = (bytes = 32) => randomBytes(bytes).toString("base64url");

/** Takes equally long for any wrong secret. */
export function isSecretOf(hash: string, secret: unknown): boolean {
  if (typeof secret !== "string") return false;
  const [expected, given] = [Buffer.from(hash), Buffer.from(hashOf(secret))];
  return expected.length === given.length && timingSafeEqual(expected, given);
}
