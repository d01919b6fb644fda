/*
 * Offers a home screen shortcut at most once per account. When the prompt is active, an effect
 * reads when the first run was finished, asks the host whether the shortcut is there, and lets
 * isHomeHintDue decide. The offer is recorded in memory and in storage before the sheet opens, and
 * the stage then drives the sheet and its buttons.
 */
import { useEffect, useState } from "react";
import { getHost } from "../../core/host/host";
import { readStoredText, writeStoredText } from "../../core/storage";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { homeHintKey, isHomeHintDue } from "../shared/home-hint";
import { loadV9FirstRunState } from "../shared/v9-state";
import "../shared/RunSheet.css";
import "./HomeScreenHint.css";

/** Who was offered it since the page loaded, also where the flag can't be written. */
const claimed = new Set<string>();

/**
 * Either record is enough. The one in memory covers a failed write, the stored one a reload.
 */
const wasOffered = (accountId: string) =>
  claimed.has(accountId) || readStoredText(homeHintKey(accountId)) === "1";

function useHomeScreenHint(accountId: string, active: boolean) {
  const [stage, setStage] = useState<"closed" | "open" | "adding">("closed");
  const close = () => setStage("closed");

  useEffect(() => {
    // Inactive, without a saved run or with an unfinished one, this is empty and the host isn't
    // asked.
    const finishedAt = active ? loadV9FirstRunState(accountId)?.finishedAt : null;
    if (!finishedAt || wasOffered(accountId)) return undefined;
    // The cleanup sets this to false, so an answer for an earlier account or an unmounted hint
    // opens nothing.
    let isCurrent = true;
    // On a host without homeScreen the optional chain skips the then and catch as well, and
    // nothing happens.
    getHost()
      .homeScreen?.check()
      .then((status) => {
        const question = { finishedAt, status, now: Date.now() };
        // Storage is looked at again, since the offer may have been made elsewhere while the host
        // was answering.
        if (!isCurrent || !isHomeHintDue({ ...question, alreadyOffered: wasOffered(accountId) }))
          return;
        // Marked as it opens: a hint that is ignored doesn't come again either.
        claimed.add(accountId);
        writeStoredText(homeHintKey(accountId), "1");
        setStage("open");
      })
      .catch(() => {});
    return () => {
      isCurrent = false;
    };
  }, [accountId, active]);

  async function add() {
    // Still counts as open: the sheet stays up, with one button loading and the other disabled.
    setStage("adding");
    await getHost()
      .homeScreen?.add()
      .catch(() => {});
    // Reached after success, after a refusal and on a host without homeScreen, so the sheet can't
    // stay busy once the host has answered.
    close();
  }
  return { open: stage !== "closed", busy: stage === "adding", add, close };
}

/** On a later day than that of the first run, offers once a shortcut on the phone's home screen. */
export function HomeScreenHint({ accountId, active }: { accountId: string; active: boolean }) {
  const { open, busy, add, close } = useHomeScreenHint(accountId, active);
  const footer = (
    <div className="sv-run-sheet__actions">
      <Button full size="lg" loading={busy} onClick={add}>
        Добавить
      </Button>
      <Button full variant="ghost" disabled={busy} onClick={close}>
        Не сейчас
      </Button>
    </div>
  );
  return (
    <Sheet open={open} title="Sanvel на экране «Домой»" footer={footer} onClose={close}>
      <div className="sv-home-hint">
        <img src="/brand/reward-monogram.png" alt="" width={72} height={72} />
        <p>
          <BoundText text="Ярлык рядом с приложениями на телефоне — Sanvel откроется сразу, без поиска в Telegram." />
        </p>
      </div>
    </Sheet>
  );
}
