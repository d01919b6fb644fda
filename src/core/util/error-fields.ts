/* Reads anything that was thrown, by whomever. For the server's own answers there is `isApiError`. */

export function errorStatusOf(error: unknown): number | undefined {
  const status = (error as { status?: unknown } | null | undefined)?.status;
  return typeof status === "number" ? status : undefined;
}

export const errorCodeOf = (error: unknown): unknown =>
  (error as { code?: unknown } | null | undefined)?.code;
