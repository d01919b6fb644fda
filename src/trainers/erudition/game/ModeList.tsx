/*
 * Lists the two games as cards and reports the chosen mode, without starting anything itself. The
 * parent turns that mode into a start that waits for the person, as no letter or word has been
 * drawn here.
 */
import {
  STORY_TURN_SECONDS,
  STORY_TURNS,
  SYNONYMS_MINUTE_SECONDS,
} from "../../../api/trainers/trainer-constants";
import { hapticImpact } from "../../../core/bridge/haptics";
import { BoundText } from "../../../ui/kit/BoundText";
import { Card } from "../../../ui/kit/Card";
import type { EruditionMode } from "../entry/game-entry";
import "./ModeList.css";

/**
 * The ids are the modes that onOpen hands over, and they serve as keys too, so they have to stay
 * unique. The durations and the number of prompts come from the constants the games run on, so the
 * texts follow a change there.
 */
const MODES: readonly { id: EruditionMode; title: string; description: string }[] = [
  {
    id: "synonyms",
    title: "Синонимы за минуту",
    description: `Выпадает буква и слово. За ${SYNONYMS_MINUTE_SECONDS} секунд назовите вслух синонимы этого слова — все на выпавшую букву. Считаем по списку и показываем, что пропустили.`,
  },
  {
    id: "story",
    title: "Небылица из обрывков",
    description: `${STORY_TURNS} подсказок по ${STORY_TURN_SECONDS} секунд: буква и обрывок фразы. Говорите вслух первое, что пришло: засчитаем те фразы, которые услышим.`,
  },
];

/** The games, where the shared entry is off. */
export const ModeList = ({ onOpen }: { onOpen: (mode: EruditionMode) => void }) => (
  <div className="sv-word-games">
    {MODES.map(({ id, title, description }) => (
      <Card
        key={id}
        haptic={false}
        onClick={() => {
          // The card's own haptic is turned off above, and the tap is given here, before the menu
          // gives way to the game.
          hapticImpact("light");
          onOpen(id);
        }}
      >
        <span>
          <b>{title}</b>
          <span>
            <BoundText text={description} />
          </span>
          <small>С микрофоном</small>
        </span>
      </Card>
    ))}
  </div>
);
