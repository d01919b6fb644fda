import { ask } from "../../api/endpoint";
import { asRecord, listOf, stringValue } from "../../api/readers";
import { isApiError } from "../../core/api/errors";

export interface LinkCode {
  code: string;
  expiresAt: string;
}

export interface LinkClaimResult {
  primaryUserId: string;
  /** The account of this device was put away, and the other one stays. */
  claimerRetired: boolean;
}

export interface LinkAccountCandidate {
  userId: string;
  /** What it holds. */
  reasons: string[];
}

/** Both accounts hold work: the person has to say which one stays. */
export class LinkChoiceRequiredError extends Error {
  constructor(
    readonly mine: LinkAccountCandidate,
    readonly theirs: LinkAccountCandidate,
  ) {
    super("CHOICE_REQUIRED");
  }
}

export async function createLinkCode(token: string): Promise<LinkCode> {
  const answer = asRecord(await ask(token, "POST /v1/me/link-code"));
  const code = stringValue(answer.code);
  const expiresAt = stringValue(answer.expiresAt);
  if (!code || !expiresAt) throw new Error("LINK_CODE_INVALID");
  return { code, expiresAt };
}

/** `keep`: the account that stays, once the person has chosen. */
export async function claimLink(
  token: string,
  code: string,
  keep?: string,
): Promise<LinkClaimResult> {
  try {
    const answer = asRecord(await ask(token, "POST /v1/me/link-claim", { code, keep }));
    return {
      primaryUserId: stringValue(answer.primaryUserId) ?? "",
      claimerRetired: answer.claimerRetired === true,
    };
  } catch (error) {
    if (!isApiError(error, { status: 409 })) throw error;
    const detail = asRecord(asRecord(error.payload).detail);
    const [mine, theirs] = [detail.mine, detail.theirs].map(readCandidate);
    throw mine && theirs ? new LinkChoiceRequiredError(mine, theirs) : error;
  }
}

function readCandidate(value: unknown): LinkAccountCandidate | null {
  const candidate = asRecord(value);
  const userId = stringValue(candidate.userId);
  return userId ? { userId, reasons: listOf(candidate.reasons, stringValue) } : null;
}
