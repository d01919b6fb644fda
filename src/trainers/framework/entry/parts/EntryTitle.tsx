/*
 * Shows the trainer's name with a help button that opens a sheet of how-to steps. The section's
 * stories sit beside it behind a trigger of their own, and the sheet can lead on to them by
 * pressing that trigger through the DOM. `stage` ties the two together: it tells whether the sheet
 * is open and whether it offers the pictures.
 */
import { useRef, useState } from "react";
import { getHostKind, type HostKind } from "../../../../core/host/kind";
import type { TrainerKey } from "../../../../core/trainer-key";
import { HelpButton, HelpMark } from "../../../../ui/help/HelpButton";
import { SectionHelpTrigger } from "../../../../ui/help/SectionHelpTrigger";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Button } from "../../../../ui/kit/Button";
import { Sheet } from "../../../../ui/sheet/Sheet";
import { SkeletonBar } from "../../../../ui/skeleton/pieces";
import { TRAINER_HUE } from "../../../../ui/trainer-hue";
import "./EntryTitle.css";

/** The phone apps always have the section's stories; elsewhere the screen decides. */
const entryShowsHelp = (showHelp: boolean, hostKind: HostKind): boolean =>
  showHelp || hostKind === "native";

interface EntryTitleProps {
  trainer: TrainerKey;
  accessToken: string;
  title: string;
  isPending: boolean;
  how: readonly string[];
  showHelp: boolean;
}

/** The trainer's name, and how it goes: in words, and in pictures where there are some. */
export function EntryTitle({
  trainer,
  accessToken,
  title,
  isPending,
  how,
  showHelp,
}: EntryTitleProps) {
  // Set when the help button is pressed, so stories that become ready while the sheet is open are
  // offered only at the next opening.
  const [stage, setStage] = useState<"closed" | "words" | "words and pictures">("closed");
  const stories = useRef<HTMLSpanElement>(null);
  // Finds nothing when the trigger isn't rendered or its button is still busy; the sheet then
  // shows words alone. A change to that button's markup or `aria-busy` would break this lookup.
  const storiesButton = () =>
    stories.current?.querySelector<HTMLElement>("button:not([aria-busy='true'])");

  function openPictures() {
    // The trigger lives outside the sheet, so closing the sheet doesn't unmount it. If its button
    // has turned busy meanwhile, the sheet just closes.
    setStage("closed");
    storiesButton()?.click();
  }

  return (
    <div className="sv-entry-title">
      <h1 aria-busy={isPending || undefined}>
        {isPending ? <SkeletonBar width="6em" height={26} /> : title}
      </h1>
      <HelpButton
        className="sv-entry-title__help"
        aria-label="Как это работает"
        onClick={() => setStage(storiesButton() ? "words and pictures" : "words")}
      />
      {entryShowsHelp(showHelp, getHostKind()) && (
        <span ref={stories} className="sv-entry-title__stories">
          <SectionHelpTrigger accessToken={accessToken} sectionKey={trainer} />
        </span>
      )}
      <Sheet
        open={stage !== "closed"}
        title="Как это работает"
        className={`sv-entry-sheet--${TRAINER_HUE[trainer]}`}
        onClose={() => setStage("closed")}
      >
        <ol className="sv-entry-how">
          {how.map((step) => (
            <li key={step}>
              <span>
                <BoundText text={step} />
              </span>
            </li>
          ))}
        </ol>
        {stage === "words and pictures" && (
          <Button full variant="secondary" iconSlot={<HelpMark />} onClick={openPictures}>
            Инструкция в картинках
          </Button>
        )}
      </Sheet>
    </div>
  );
}
