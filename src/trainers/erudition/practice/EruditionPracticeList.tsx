/*
 * Lists the words of the bank, opens a page for the chosen one and from there the practice. The
 * topic state holds the chosen word and letter, and isPractising decides whether the practice
 * takes the place of the list. While the practice runs, its latest selection is noted in a ref;
 * closing it turns that selection into the topic, so the player returns to the page of the word
 * they ended on.
 */
import { useRef, useState } from "react";
import { hapticImpact, hapticSelection } from "../../../core/bridge/haptics";
import { countWithPluralRu, pluralRu } from "../../../core/plural-ru";
import { useBackCloses } from "../../../ui/state/use-back-closes";
import { ENTRY_REEL_ART, libraryCoverPath, topicCoverPath } from "../../framework/art";
import type { EntryTopic, EntryV3Props } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import type { SynonymDraw } from "../game-props";
import { eruditionBank, lettersOfEntry } from "../word-bank";
import { EruditionPracticeScreen } from "./EruditionPracticeScreen";
import { readPracticeSelection } from "./selection";
import "../../../ui/patterns/Segments.css";
import "./EruditionPracticeList.css";

interface EruditionPracticeListProps {
  accessToken: string;
  showHelp: boolean;
  onBack: () => void;
  onExperience: EntryV3Props["onExperience"];
}

const HOW = [
  "Выберите слово.",
  "Назовите вслух синонимы на выбранную букву — в своём темпе, без записи.",
  "Подсказка покажет слова из нашего списка.",
];

/**
 * Empty for a word that is not in the bank, so callers must cope with having no first letter.
 */
const lettersOf = (word: string) => {
  const entry = eruditionBank().find((other) => other.word === word);
  return entry ? lettersOfEntry(entry) : [];
};

/** All words, each with its letters; one of them opens the practice. */
export function EruditionPracticeList({
  accessToken,
  showHelp,
  onBack,
  onExperience,
}: EruditionPracticeListProps) {
  // Taken once per visit, so the order of the words and the number shown on a topic's page stay
  // the same.
  const [words] = useState(() => eruditionBank().map(({ word }) => word));
  const [topic, setTopic] = useState<SynonymDraw | null>(null);
  const [isPractising, setPractising] = useState(false);
  /** What "next" has led to. */
  const practised = useRef<SynonymDraw>(null);

  // Opens a word on the letter last practised with it, if the word still has that letter, and
  // otherwise on its first one. With letters "Б" and "Г" and a last selection of this word on "Г"
  // it opens on "Г"; after another word, on "Б".
  function open(word: string) {
    const letters = lettersOf(word);
    const last = readPracticeSelection(accessToken);
    const isLast = last.task === "synonyms" && last.word === word && letters.includes(last.letter);
    setTopic({ word, letter: isLast ? last.letter : (letters[0] ?? "") });
  }
  // Serves both the screen's own way back and the back gesture. The ref is emptied so that a later
  // practice in which nothing changes doesn't bring an old selection back.
  function closePractice() {
    if (practised.current) setTopic(practised.current);
    practised.current = null;
    setPractising(false);
  }
  // Must stand before the early return below, since hooks have to run in the same order on every
  // render.
  useBackCloses(closePractice, isPractising);

  if (isPractising && topic) {
    return (
      <EruditionPracticeScreen
        accessToken={accessToken}
        initial={{ task: "synonyms", ...topic }}
        onSelectionChange={({ task, letter, word }) => {
          // Another task has no page in this list, so null leaves the topic as it was before the
          // practice. A ref is enough, as nothing on the screen depends on it until the practice
          // closes.
          practised.current = task === "synonyms" ? { letter, word } : null;
        }}
        onBack={closePractice}
      />
    );
  }
  return (
    <TrainerRoundScreen
      trainer="erudition"
      hue="erudition"
      title="Словарный запас"
      onClose={onBack}
      bar={false}
      tabs={false}
    >
      <TrainerEntry
        trainer="erudition"
        accessToken={accessToken}
        showHelp={showHelp}
        onBack={onBack}
        how={HOW}
        facts={[{ icon: "mic", text: "без записи" }]}
        action={
          topic
            ? {
                label: "Назвать вслух",
                onClick() {
                  hapticImpact("light");
                  setPractising(true);
                },
              }
            : undefined
        }
        v3={{
          experience: "practice",
          onExperience,
          game: {},
          practice: {
            sections: [
              {
                title: `Синонимы · ${countWithPluralRu(words.length, "слово", "слова", "слов")}`,
                groups: words.map((word) => ({
                  id: word,
                  label: `«${word}»`,
                  line: lettersLine(lettersOf(word)),
                  ...artOf(word),
                })),
              },
            ],
            onOpen: open,
            // Without a topic the entry shows the list again, and the action button goes too.
            onClose: () => setTopic(null),
            topic: topic && topicPage(topic, words, setTopic),
          },
        }}
      />
    </TrainerRoundScreen>
  );
}

/**
 * Only one or several matters here, not the exact number: "Буква: Г", but "Буквы: Б, Г".
 */
const lettersLine = (letters: readonly string[]) =>
  `${pluralRu(letters.length === 1 ? 1 : 2, "Буква", "Буквы", "Буквы")}: ${letters.join(", ")}`;

/**
 * A word without a picture gives an empty object, so spreading it into a group adds no art at all.
 */
function artOf(word: string): { art?: string; artLarge?: string } {
  const name = ENTRY_REEL_ART.eruditionWord(word);
  return name ? { art: libraryCoverPath(name), artLarge: topicCoverPath(name) } : {};
}

/**
 * Builds the page from the topic alone; a press on a letter hands a new topic to onChange, and the
 * page is drawn again from that. The letters are offered only when there are at least two to
 * choose from.
 */
function topicPage(
  { word, letter }: SynonymDraw,
  words: readonly string[],
  onChange: (topic: SynonymDraw) => void,
): EntryTopic {
  const letters = lettersOf(word);
  return {
    art: artOf(word).artLarge,
    kicker: `Синонимы · слово ${words.indexOf(word) + 1} из ${words.length}`,
    title: `«${word}»`,
    line: `Назовите вслух синонимы на букву «${letter}». Без записи, в своём темпе.`,
    control: letters.length > 1 && (
      <fieldset className="sv-segments sv-word-letters" aria-label="Буква">
        {letters.map((other) => (
          <button
            key={other}
            type="button"
            aria-pressed={other === letter}
            onClick={() => {
              // A press on the chosen letter changes nothing, so it gives no haptic feedback
              // either.
              if (other === letter) return;
              hapticSelection();
              onChange({ word, letter: other });
            }}
          >
            {other}
          </button>
        ))}
      </fieldset>
    ),
  };
}
