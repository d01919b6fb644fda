import { askCoach } from "../../api/coach/coach-endpoint";
import { asRecord, listOf, stringValue } from "../../api/readers";

interface SynonymsCheckRequest {
  word: string;
  letter: string;
  /** Heard words that the list lacks. */
  candidates: readonly string[];
}

/** The result waits for this, so it can't take long. */
const CHECK_TIMEOUT_MS = 2_000;

/** The candidates that are synonyms after all; null when nobody has looked at them. Never fails. */
export async function checkSynonymsWithAi(
  token: string,
  request: SynonymsCheckRequest,
): Promise<string[] | null> {
  const { candidates } = request;
  if (candidates.length === 0) return null;
  try {
    const call = "POST /v1/erudition/synonyms/check";
    const answer = await askCoach(token, call, request, { timeoutMs: CHECK_TIMEOUT_MS });
    const { checked, accepted } = asRecord(answer);
    if (checked !== true || !Array.isArray(accepted)) return null;
    return listOf(accepted, stringValue).filter((word) => candidates.includes(word));
  } catch {
    return null;
  }
}
