/*
 * Shows phone readers a button that turns the text over, and takes it away after 4.2 seconds or a
 * press. Both ways out go through one dismissal, which also stores the mark that keeps the hint
 * from later mounts in the same session.
 */
import { useCallback, useEffect, useState } from "react";
import { getHost } from "../../../core/host/host";
import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../../core/storage";
import { Icon } from "../../../ui/icons/Icon";
import { SmallArt } from "../SmallArt";

const KEY = "sanvel.speech.flipHint.seen";
const SHOWN_MS = 4200;

const flipHintSeen = () => readStoredText(KEY, sessionStorageOrNull()) === "1";
const markFlipHintSeen = () => writeStoredText(KEY, "1", sessionStorageOrNull());

/** Once in a visit: a phone that stands on its head can be read too. */
export function FlipHint({ onFlip }: { onFlip: () => void }) {
  const [isShown, setShown] = useState(() => getHost().isPhoneDevice && !flipHintSeen());
  const [hasArt, setHasArt] = useState(true);

  const dismiss = useCallback(() => {
    setShown(false);
    markFlipHintSeen();
  }, []);

  useEffect(() => {
    if (!isShown) return undefined;
    // A press or an unmount clears this timer. Leaving before it fires stores no mark, so the hint
    // may show at the next mount.
    const timer = setTimeout(dismiss, SHOWN_MS);
    return () => clearTimeout(timer);
  }, [isShown, dismiss]);

  function flip() {
    dismiss();
    onFlip();
  }

  if (!isShown) return null;
  return (
    <button type="button" className="sv-prompter__flip-hint" onClick={flip}>
      {hasArt ? (
        <SmallArt path="/trainers/flip-hint" onError={() => setHasArt(false)} />
      ) : (
        <Icon name="rotate" size={18} />
      )}
      Переверните телефон
    </button>
  );
}
