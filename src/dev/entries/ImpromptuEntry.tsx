/*
 * Shows the impromptu entry with draws made up on the spot, in place of those a server would
 * count. One strip state drives the sphere window, and its token, which grows by one with each
 * draw, also picks the topic. The button, both windows and the lever share the same draw function,
 * while the counter decides whether they are blocked.
 */
import { useState } from "react";
import type { UsageCounter } from "../../api/trainers/usage";
import { ENTRY_LIBRARY_ART, libraryToReelPath } from "../../trainers/framework/art";
import type { EntryWindowStrip, TrainerEntryProps } from "../../trainers/framework/entry/props";
import { entryStrip } from "../../trainers/framework/entry/reels";
import { TrainerEntry } from "../../trainers/framework/entry/TrainerEntry";
import { QuotaGatePanel } from "../../trainers/framework/QuotaGatePanel";
import { counterGateState } from "../../trainers/framework/quota";

const SPHERES = {
  general: "Общее",
  work: "Работа и карьера",
  growth: "Саморазвитие",
  tech: "Технологии",
};
const TOPICS = [
  "Как спокойно сказать «нет»",
  "Первый день на новом месте",
  "Вещь, которую давно пора выбросить",
  "Разговор, который вы откладываете уже третью неделю",
];

const SPIN_MS = 1050;
const IDS = Object.keys(SPHERES) as (keyof typeof SPHERES)[];

/**
 * Builds the reel for one sphere. Token 0 means that nothing has been drawn: the strip rests on
 * its target with no duration. A higher token asks entryStrip for a spin and gives it 1050 ms.
 */
function stripTo(id: keyof typeof SPHERES, token: number): EntryWindowStrip {
  const { cells, target } = entryStrip(IDS, id, token > 0);
  return {
    cells: (cells as typeof IDS).map((cell) => ({
      label: SPHERES[cell],
      art: libraryToReelPath(ENTRY_LIBRARY_ART.impromptu(cell)),
    })),
    target,
    durationMs: token > 0 ? SPIN_MS : 0,
    token,
  };
}

interface ImpromptuEntryProps extends Partial<TrainerEntryProps> {
  /** The day's draws. */
  counter?: UsageCounter;
}

/** An entry whose trainer runs its own windows, since the server counts the draws. */
export function ImpromptuEntry({ counter, ...changes }: ImpromptuEntryProps) {
  const [strip, setStrip] = useState(() => stripTo("work", 0));
  const [isSpinning, setSpinning] = useState(false);
  const isOver = counterGateState(counter) !== "open";
  // Known as soon as a draw starts, so the window and the landed text hold it back until the spin
  // is over. The first draw has token 1 and gives the second topic; token 4 wraps round to the
  // first.
  const topic = strip.token > 0 ? TOPICS[strip.token % TOPICS.length] : undefined;
  const sphere = strip.cells[strip.target]?.label;

  function draw() {
    // The spheres come in a fixed order: token 0 leads to index 2, growth, then come tech, general
    // and work. The remainder keeps the index in range, so the fallback is there for the type
    // checker.
    const next = IDS[(strip.token + 2) % IDS.length] ?? "general";
    setStrip(stripTo(next, strip.token + 1));
    setSpinning(true);
    // Lasts as long as the strip's own duration, so the topic and the landed text appear when the
    // reel stops.
    setTimeout(() => setSpinning(false), SPIN_MS);
  }

  return (
    <TrainerEntry
      trainer="trainer"
      accessToken="entries"
      title="Экспромт"
      onBack={() => {}}
      facts={[
        { icon: "clock", text: "1\u00a0минута" },
        { icon: "mic", text: "с\u00a0записью" },
        { icon: "spark", text: "разбор" },
      ]}
      notice={isOver && <QuotaGatePanel quotaKey="spin" kind="blocked" />}
      action={{
        label: topic ? "Начать · 1\u00a0минута" : "Крутить",
        disabled: isSpinning || (isOver && !topic),
        onClick: draw,
      }}
      hint={isOver ? undefined : "Потяните рычаг или нажмите «Крутить»"}
      moreBody={<p>Подготовка, время и звук</p>}
      v3={{
        experience: "game",
        // The experience is fixed to the game here, so a request to switch changes nothing. A
        // caller can replace the whole v3 object, since its changes are spread last.
        onExperience: () => {},
        game: {
          windows: [
            { label: "Сфера", weight: 0.85, strip, onSpin: draw, spinDisabled: isOver },
            {
              label: "Тема",
              weight: 1.15,
              node: isSpinning ? null : (topic ?? "?"),
              onSpin: draw,
              spinDisabled: isOver,
            },
          ],
          spinning: isSpinning,
          onPull: draw,
          pullDisabled: isOver,
          again: topic ? { disabled: isOver } : null,
          landed: topic && !isSpinning ? `Выпало: ${sphere} · ${topic}` : undefined,
        },
        practice: { sections: [], onOpen: () => {}, onClose: () => {} },
      }}
      {...changes}
    />
  );
}
