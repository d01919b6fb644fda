/*
 * Assembles the props of the shared trainer entry from the screen model and renders it. What both
 * looks have in common is built here; the lever or the classic look then adds its own windows,
 * body and main action on top. The sheet for picking a sphere is owned here as well, and each look
 * receives only the callback that opens it. The small functions below turn the model into the
 * how-to lines and the facts about the coming round.
 */
import { useState } from "react";
import { formatDurationRu } from "../../framework/copy";
import type { EntryFact, TrainerEntryProps } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { gameHowLines, MODE_NOTES } from "../modes";
import { SpinGate } from "../screen/SpinGate";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { AnalysisCard } from "../settings/AnalysisCard";
import { ModeSegment } from "../settings/ModeSegment";
import { SettingsFields } from "../settings/SettingsFields";
import { classicEntryProps } from "./classic-entry-props";
import { libraryOf } from "./library";
import { SphereSheet } from "./SphereSheet";
import { spinUsageLine } from "./usage-line";
import { useLeverEntryProps } from "./use-lever-entry-props";

/** Before a round, in the entry that all trainers share. */
export function ImpromptuEntry({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, session, looks, isSpinning, isChallengeBlocked } = screen;
  const { state, spin, trainerUi } = session;
  const [isPickingSphere, setPickingSphere] = useState(false);
  const openSpheres = () => setPickingSphere(true);
  const library = libraryOf(screen);
  // Called even when the look has no lever, because it runs hooks and React needs them in the same
  // order on every render. classicEntryProps is a plain function, so it can wait for the branch
  // below.
  const leverProps = useLeverEntryProps(screen, library, openSpheres);

  // Spread first into TrainerEntry, so a key that a look also returns replaces the one given here.
  // That goes for quiet, and a look that returns such a key with undefined would still erase the
  // common value.
  const common: TrainerEntryProps = {
    trainer: "trainer",
    accessToken: props.accessToken,
    showHelp: screen.showHelp,
    library: looks.hasEntryLibrary ? library : undefined,
    revealKey: state.phase,
    how: howLines(screen),
    onBack: session.leaveTrainer,
    facts: factsOf(screen),
    notice: isChallengeBlocked ? <ChallengeBlocked /> : <SpinGate screen={screen} />,
    loot: (
      <>
        {spinUsageLine(session)}
        {spin.notice && <p role="status">{spin.notice}</p>}
        {isSpinning && <span className="sv-sr-only">Крутим…</span>}
      </>
    ),
    quiet: spin.isStalled ? [{ label: "Показать тему", onClick: spin.landSpin }] : [],
    more:
      state.phase === "drawn" && trainerUi.share
        ? [
            {
              label: "Поделиться темой",
              line: "Отправить тему другу",
              art: "impromptu",
              // Offered only while a topic is drawn, since it is the topic itself that gets
              // shared.
              onClick: () => screen.share.open("topic"),
            },
          ]
        : [],
    moreBody: (
      <div className="sv-impromptu-more">
        {looks.hasLever && <ModeSegment screen={screen} />}
        <AnalysisCard screen={screen} />
        <SettingsFields screen={screen} />
      </div>
    ),
  };

  return (
    <>
      <TrainerEntry
        {...common}
        {...(looks.hasLever ? leverProps : classicEntryProps(screen, openSpheres))}
      />
      {isPickingSphere && <SphereSheet session={session} onClose={() => setPickingSphere(false)} />}
    </>
  );
}

const ChallengeBlocked = () => (
  <p role="status">Испытание проверяет разбор записи, а он сейчас недоступен. Попробуйте позже.</p>
);

/**
 * Practice has its own steps, as nothing is left to chance there; its last line depends on the
 * mode, as all lines of the game do.
 */
function howLines({ isPractice, session, looks }: ImpromptuScreenModel): string[] {
  const mode = session.modeChoice;
  if (isPractice) {
    return [
      "Выберите конкретную тему из текущего раздела.",
      "Тема откроется сразу после выбора.",
      MODE_NOTES[mode],
    ];
  }
  return gameHowLines(mode, looks.hasLever);
}

function factsOf({ session, speakSeconds, isRecorded }: ImpromptuScreenModel): EntryFact[] {
  const { isAnalysisOn, isAnalysisAvailable, isSecondTake, analysisRing } = session;
  // A second take leaves the ring's label out. With a label of "1 из 3", a first take reads
  // "разбор · 1 из 3" and a second one just "разбор".
  const spent = analysisRing && !isSecondTake ? ` · ${analysisRing.label}` : "";
  // The fact about the analysis disappears when it is unavailable, which is different from "без
  // разбора", where it could be had but is switched off.
  return [
    { icon: "clock", text: formatDurationRu(speakSeconds) },
    { icon: "mic", text: isRecorded ? "с записью" : "без записи" },
    ...(isAnalysisAvailable
      ? [{ icon: "check" as const, text: isAnalysisOn ? `разбор${spent}` : "без разбора" }]
      : []),
  ];
}
