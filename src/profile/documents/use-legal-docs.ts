import { useReducer, useState } from "react";
import type { LegalDocument } from "../../api/home/content";
import { listLegalDocuments } from "../../api/late";
import { createLateModule } from "../../core/late-module";
import { resolveSession } from "../../core/session/scope";
import { useLoad } from "../../core/session/use-load";
import { useWhenOnline } from "../../core/util/use-when-online";

/** The same for everybody: asked for once, and kept while the page lives. A failure is not kept. */
const published = createLateModule(() => listLegalDocuments({ locale: "ru" }));

function isNativeSession(): boolean {
  try {
    return resolveSession()?.provider === "native";
  } catch {
    return false;
  }
}

/** The phone app shows its documents on the site, and needs no list of them. */
const peekLegalDocs = (): LegalDocument[] | undefined =>
  isNativeSession() ? [] : published.loaded();

export function useLegalDocs(token: string, enabled: boolean) {
  const [docs, setDocs] = useState(peekLegalDocs);
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  const [failedAttempt, setFailedAttempt] = useState<number>();
  useLoad(token, enabled && !docs ? String(attempt) : null, published.load, (end) =>
    end.stage === "ready" ? setDocs(end.data) : setFailedAttempt(attempt),
  );
  const failed = !docs && failedAttempt === attempt;
  useWhenOnline(failed, retry);
  return { docs, failed, retry };
}
