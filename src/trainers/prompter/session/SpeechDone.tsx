/*
 * Ends a reading: shows its time and pace, takes a rating, and offers to keep the text, share or
 * go on. Either the result slot or an older card is drawn, and both get the same state and
 * handlers, so a change in behaviour belongs in the functions above the markup. Saving is answered
 * at once by a boolean, and a text that wasn't kept is put on the screen and handed to
 * `onUnsaved`.
 */
import { useState } from "react";
import { patchTrainerRoundRating } from "../../../api/trainers/rounds";
import { hapticNotify } from "../../../core/bridge/haptics";
import { RoundSelfRating } from "../../../results/rating/RoundSelfRating";
import { SpeechDoneSlot } from "../../../results/slots";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import { useTrainerResultV2 } from "../../../ui/switches/trainer-looks";
import { readingFinishLine } from "./round";
import type { FinishedRound } from "./use-speech-flow";
import "../../../ui/patterns/Notice.css";

const SAVE_NOTICES = {
  saved: "Сохранено в «Прошлых текстах».",
  failed: "Текст не сохранился: память устройства занята или недоступна. Скопируйте его с экрана.",
};
/**
 * Names the practice alone; the words that were read aren't handed to the share sheet.
 */
const SHARE_ITEM = { kind: "practice", id: "speech", title: "Текст выступления" } as const;

interface SpeechDoneProps {
  accessToken: string;
  round: FinishedRound;
  /** False when the device didn't keep it. */
  onSave: () => boolean;
  onUnsaved: () => void;
  onMore: () => void;
  onExit: () => void;
}

export function SpeechDone({
  accessToken,
  round,
  onSave,
  onUnsaved,
  onMore,
  onExit,
}: SpeechDoneProps) {
  const { text, outcome, clientRoundId } = round;
  const hasResultFrame = useTrainerResultV2();
  const [selfRating, setSelfRating] = useState(0);
  // Null until the first press. After "failed" the button stays enabled, so saving can be tried
  // again; after "saved" it is disabled.
  const [saving, setSaving] = useState<keyof typeof SAVE_NOTICES | null>(null);
  const [isSharing, setSharing] = useState(false);

  function rateReading(stars: number) {
    setSelfRating(stars);
    // The star shows at once and the request isn't waited for. `clientRoundId` is the id under
    // which `finishReading` reported the round, which ties the rating to it. Each change of the
    // stars sends another patch.
    void patchTrainerRoundRating(accessToken, { clientRoundId, selfRating: stars });
  }

  function saveReadingText() {
    const isSaved = onSave();
    // The outcome picks both the notice and what follows: a success buzz, or `onUnsaved`, which
    // gives the parent the chance to keep a draft.
    setSaving(isSaved ? "saved" : "failed");
    if (isSaved) hapticNotify("success");
    else onUnsaved();
  }

  // Null for a reading that took no time, and the card then leaves the line out.
  const stats = readingFinishLine(outcome, text);
  const rating = <RoundSelfRating value={selfRating} onChange={rateReading} />;
  const saveNotice = saving && SAVE_NOTICES[saving];
  // The failure notice asks the reader to copy the text from the screen, so the text has to be
  // there in that case.
  const unsavedText = saving === "failed" && <Card className="sv-speech-text">{text.text}</Card>;

  // The share sheet stands outside the choice of layout, so both open the same one. In the slot,
  // replacing has no items to offer and falls to the same save function.
  return (
    <>
      {hasResultFrame ? (
        <SpeechDoneSlot
          accessToken={accessToken}
          stats={stats}
          selfRating={rating}
          onSave={saveReadingText}
          saved={saving === "saved"}
          saveNotice={saveNotice}
          unsavedText={unsavedText}
          replaceItems={null}
          onReplace={saveReadingText}
          onMore={onMore}
          onShare={() => setSharing(true)}
          shareHint={null}
          onDone={onExit}
        />
      ) : (
        <DetailFrame
          action={
            <>
              {saveNotice && <p role="status">{saveNotice}</p>}
              <Button full size="lg" disabled={saving === "saved"} onClick={saveReadingText}>
                Сохранить текст
              </Button>
            </>
          }
        >
          <Card tone="main" className="sv-speech-stack sv-speech-done">
            <p className="sv-eyebrow">Готово</p>
            <h2 className="sv-title">Текст прочитан</h2>
            {stats && <b>{stats}</b>}
            <p className="sv-small">Сохраните текст — он появится в «Прошлых текстах».</p>
            {rating}
            <p className="sv-small">Как прошло выступление?</p>
          </Card>
          {unsavedText}
          <div className="sv-speech-stack">
            <Button full variant="ghost" onClick={onMore}>
              Ещё текст
            </Button>
            <Button full variant="ghost" onClick={() => setSharing(true)}>
              Поделиться
            </Button>
            <Button full variant="secondary" onClick={onExit}>
              Готово
            </Button>
          </div>
        </DetailFrame>
      )}
      {isSharing && <SocialShareSheet item={SHARE_ITEM} onClose={() => setSharing(false)} />}
    </>
  );
}
