import { listOf, stringValue } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

/*
 * Which analyses of an account are impromptu ones, newest first. Home, profile and practice tell them
 * apart by this list.
 */

const SESSIONS_MAX = 50;

const keyOf = (accessToken: string | null | undefined) =>
  subjectKey("sanvel.impromptu.sessions.v1", accessToken);

export const readImpromptuSessions = (accessToken: string | null | undefined): string[] =>
  readStoredJson(keyOf(accessToken), (ids) => listOf(ids, stringValue)).slice(0, SESSIONS_MAX);

export function addImpromptuSession(
  accessToken: string | null | undefined,
  sessionId: string,
): void {
  if (!sessionId) return;
  const others = readImpromptuSessions(accessToken).filter((id) => id !== sessionId);
  writeStoredJson(keyOf(accessToken), [sessionId, ...others].slice(0, SESSIONS_MAX));
}
