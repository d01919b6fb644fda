import { useEffect, useRef, useState } from "react";
import type { AiDisclosure } from "../../api/account/privacy";
import { AI_CONSENT_COPY } from "../../api/coach/ai-consent-copy";
import { withDeadline } from "../../core/api/wall-clock";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { Sheet } from "../../ui/sheet/Sheet";
import { ConsentMore } from "./ConsentMore";
import "../../ui/patterns/Notice.css";
import "./AiConsentSheet.css";

export interface AiConsentPort {
  loadDisclosure(): Promise<AiDisclosure>;
  /** Fails when the consent was not recorded. */
  allow(signal: AbortSignal): Promise<void>;
}

interface AiConsentSheetProps {
  port: AiConsentPort;
  onChoice: (choice: "allowed" | "declined") => void;
}

const LIMIT_MS = 8000;
/** The sheet comes by itself, often while a finger is on its way to the screen below. */
const MEANT_FOR_BELOW_MS = 500;

async function withinLimit<Value>(work: Promise<Value>): Promise<Value> {
  const end = await withDeadline(work, Date.now() + LIMIT_MS);
  if (end.timedOut) throw new Error("AI_CONSENT_TIMEOUT");
  return end.value;
}

/** Asks whether speech and texts may go to AI. Whatever isn't a clear yes is a no. */
export function AiConsentSheet({ port, onChoice }: AiConsentSheetProps) {
  const [stage, setStage] = useState<"asking" | "saving" | "failed">("asking");
  /** While a save runs, and after the answer: a second tap comes before the next picture. */
  const isTaken = useRef(false);
  const [shownAt] = useState(Date.now);

  async function allow() {
    if (isTaken.current) return;
    isTaken.current = true;
    setStage("saving");
    const save = new AbortController();
    try {
      await withinLimit(port.allow(save.signal));
      onChoice("allowed");
    } catch {
      // They may decline now: a save that is still on its way must not arrive after that.
      save.abort();
      isTaken.current = false;
      setStage("failed");
    }
  }

  function decline() {
    if (isTaken.current) return;
    isTaken.current = true;
    onChoice("declined");
  }

  /** Somebody who has not read the question has not answered it: a no would cost them their recording. */
  function close() {
    if (Date.now() - shownAt >= MEANT_FOR_BELOW_MS) decline();
  }

  const footer = (
    <div className="sv-ai-consent__actions">
      {stage === "failed" && (
        <p className="sv-notice is-error" role="alert">
          <FailureText text={AI_CONSENT_COPY.saveFailed} />
        </p>
      )}
      <Button full size="lg" loading={stage === "saving"} onClick={allow}>
        {stage === "failed" ? AI_CONSENT_COPY.retry : AI_CONSENT_COPY.allow}
      </Button>
      <Button full variant="ghost" disabled={stage === "saving"} onClick={decline}>
        {AI_CONSENT_COPY.decline}
      </Button>
    </div>
  );

  return (
    <Sheet open hideClose title={AI_CONSENT_COPY.title} onClose={close} footer={footer}>
      <p className="sv-lead">{AI_CONSENT_COPY.lead}</p>
      <ConsentDetails port={port} />
    </Sheet>
  );
}

/** In the server's words once they have come, and in our own until then. */
function ConsentDetails({ port }: { port: AiConsentPort }) {
  const [answer, setAnswer] = useState<AiDisclosure | "loading" | "failed">("loading");
  const isLoading = answer === "loading";

  useEffect(() => {
    if (!isLoading) return undefined;
    let isAwaited = true;
    void withinLimit(port.loadDisclosure())
      .catch(() => "failed" as const)
      .then((end) => isAwaited && setAnswer(end));
    return () => {
      isAwaited = false;
    };
  }, [port, isLoading]);

  const disclosure = typeof answer === "string" ? null : answer;
  const queue = disclosure ? disclosure.queue : AI_CONSENT_COPY.queue;

  return (
    <ConsentMore>
      <p className="sv-small">{disclosure?.processing || AI_CONSENT_COPY.processing}</p>
      <p className="sv-small">{disclosure?.history || AI_CONSENT_COPY.history}</p>
      {queue && <p className="sv-small">{queue}</p>}
      {disclosure?.zeroDataRetentionRequested && (
        <p className="sv-small">{AI_CONSENT_COPY.noRetention}</p>
      )}
      {answer === "failed" && (
        <p className="sv-notice">
          <span>
            <FailureText text={AI_CONSENT_COPY.loadFailed} />
          </span>
          <button type="button" onClick={() => setAnswer("loading")}>
            {AI_CONSENT_COPY.retry}
          </button>
        </p>
      )}
    </ConsentMore>
  );
}
