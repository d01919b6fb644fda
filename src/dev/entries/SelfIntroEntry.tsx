/*
 * Fills the shared trainer entry with the self-presentation catalogue and invented progress. The
 * reels, the library and the practice sections are built once from the catalogue when the module
 * loads. A choice is kept as a pair of titles, situation first and listener second; picking in the
 * practice list turns ids into such a pair, and the topic card is looked up from it again on each
 * render.
 */
import { useState } from "react";
import type { EntryStats } from "../../api/trainers/entry-stats";
import {
  ENTRY_LIBRARY_ART,
  ENTRY_REEL_ART,
  libraryToTopicPath,
  reelCoverPath,
} from "../../trainers/framework/art";
import {
  SELF_INTRO_SITUATIONS,
  situationListeners,
} from "../../trainers/framework/catalog/self-intro";
import {
  findSelfIntroPair,
  selfIntroLibrary,
  selfIntroReelColumns,
} from "../../trainers/framework/catalog/self-intro-entry";
import type { TrainerEntryProps, TrainerExperience } from "../../trainers/framework/entry/props";
import { TrainerEntry } from "../../trainers/framework/entry/TrainerEntry";

/** What the server would say of somebody's work. */
export const SELF_INTRO_STATS: EntryStats = {
  trainer: "diagnosis",
  last: { value: 42, of: 50 },
  best: 88,
  streak: 3,
  done: ["company-intro · new-team", "company-intro · colleagues", "client-call · client"],
  doneGroups: ["company-intro", "client-call"],
};

const COLUMNS = selfIntroReelColumns(null);
/**
 * The values follow the order of the reels, situation and then listener. The note is the text that
 * tells what was chosen.
 */
export const SELF_INTRO_LIBRARY = selfIntroLibrary((group, item) => ({
  values: [group.label, item.label],
  note: `Выбрано: ${group.label} · ${item.label}`,
}));

/**
 * Finds the cover for a reel's cell by its visible title: column 0 holds situations, any other
 * column listeners. Among listeners with the same title the first one found gives the picture. A
 * title that isn't in the catalogue gives null, so renamed titles must match the catalogue
 * exactly.
 */
function artOf(index: number, value: string) {
  const situation = SELF_INTRO_SITUATIONS.find(({ title }) => title === value);
  const listener = SELF_INTRO_SITUATIONS.flatMap(situationListeners).find(
    ({ title }) => title === value,
  );
  const name =
    index === 0
      ? situation && ENTRY_REEL_ART.selfSituation(situation.id)
      : listener && ENTRY_REEL_ART.listener(listener.id);
  return name ? reelCoverPath(name) : null;
}

/**
 * The progress is made up by position, to show each state of a card. The first two situations are
 * half done and the others are marked as new, while a minLevel of 3 or more locks a situation.
 * Within each, the first two listeners are done and the fourth is locked.
 */
const SECTIONS = [
  {
    title: "Ситуации",
    groups: SELF_INTRO_SITUATIONS.map((situation, index) => ({
      id: situation.id,
      label: situation.title,
      art: ENTRY_LIBRARY_ART.selfIntro(situation.id),
      artLarge: libraryToTopicPath(ENTRY_LIBRARY_ART.selfIntro(situation.id)),
      line: index < 2 ? "2 из 4" : undefined,
      share: index < 2 ? 0.5 : 0,
      badge: index < 2 ? undefined : "новое",
      locked: situation.minLevel > 2,
      lockText: `Откроется на ${situation.minLevel} уровне`,
      lockHint: "Уровень растёт, когда вы занимаетесь в этом тренажёре",
      items: situationListeners(situation).map(({ id, title }, position) => ({
        id,
        label: title,
        done: position < 2,
        locked: position === 3,
      })),
    })),
  },
];

type SelfIntroEntryProps = Partial<TrainerEntryProps> & {
  /**
   * Read on the first render only, like the chosen pair. After that the state of the entry
   * decides, and a changed prop has no effect.
   */
  start?: TrainerExperience;
  /** A task that is chosen already, as its situation and listener. */
  chosen?: readonly [string, string];
  /** A setting that stands among the reels. */
  pinned?: string;
};

/** Self-presentation, as its trainer fills the entry. */
export function SelfIntroEntry({
  start = "game",
  chosen,
  pinned,
  ...changes
}: SelfIntroEntryProps) {
  const [experience, setExperience] = useState(start);
  const [values, setValues] = useState(chosen);
  const [answer, setAnswer] = useState("voice");
  // Without values there is no pair, and so no topic is passed to the practice view.
  const pair = values && findSelfIntroPair(values);

  return (
    <TrainerEntry
      trainer="diagnosis"
      accessToken="entries"
      title="Самопрезентация"
      onBack={() => {}}
      facts={[
        { icon: "clock", text: "1\u00a0минута" },
        { icon: "mic", text: "с\u00a0записью" },
        { icon: "spark", text: "разбор" },
      ]}
      segments={[
        {
          key: "answer",
          label: "Как отвечать",
          value: answer,
          options: [
            { value: "voice", label: "Голосом", caption: "Минута с\u00a0разбором" },
            { value: "text", label: "Текстом", caption: "Если рядом кто-то спит" },
            { value: "talk", label: "Беседой", locked: true },
          ],
          onChange: setAnswer,
        },
      ]}
      draw={{ columns: COLUMNS, memoryKey: "diagnosis:v11" }}
      action={{ label: "Говорить", onClick: () => {} }}
      more={[{ label: "История", line: "Прошлые разборы", art: "materials", onClick: () => {} }]}
      library={SELF_INTRO_LIBRARY}
      v3={{
        experience,
        onExperience: setExperience,
        game: { pinned, fromDraw: { kinds: ["cover", "portrait"], art: artOf } },
        practice: {
          sections: SECTIONS,
          onOpen: (groupId, itemId) => {
            const situation = SELF_INTRO_SITUATIONS.find(({ id }) => id === groupId);
            // The listener is searched within its own situation, so an id that belongs to another
            // one leaves the choice as it was.
            const listener =
              situation && situationListeners(situation).find(({ id }) => id === itemId);
            if (situation && listener) setValues([situation.title, listener.title]);
          },
          topic: pair && {
            art: libraryToTopicPath(ENTRY_LIBRARY_ART.selfIntro(pair.situation.id)),
            kicker: pair.listener.title,
            title: pair.situation.title,
            line: pair.situation.task,
          },
          // Dropping the values takes the topic away with them, while the experience stays in
          // practice.
          onClose: () => setValues(undefined),
        },
      }}
      {...changes}
    />
  );
}
