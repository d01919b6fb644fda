/*
 * Plays the screens shown before a round: an intro flow for each sample scene and a bare countdown
 * in two looks. SCENES is built once at module load, and each entry gets a button. Pressing one
 * puts its scene in state, which mounts GameIntroFlow; starting or cancelling clears it. The
 * countdown has its own state and mounts PrompterCountdown in the same way.
 */
import { useState } from "react";
import { libraryCoverPath } from "../../../trainers/framework/art";
import { PERSUASION_CHARACTERS } from "../../../trainers/framework/catalog/persuasion";
import { GameIntroFlow } from "../../../trainers/framework/GameIntroFlow";
import type { GameIntroScene } from "../../../trainers/framework/game-intro";
import {
  dictionIntroScene,
  eruditionIntroScene,
  impromptuIntroScene,
  persuasionIntroScene,
  retellIntroScene,
  selfIntroIntroScene,
  voiceIntroScene,
} from "../../../trainers/framework/intro/scenes";
import { PrompterCountdown } from "../../../trainers/framework/PrompterCountdown";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";

/**
 * Taken by position, so it is undefined if the catalog has fewer than two entries.
 */
const character = PERSUASION_CHARACTERS[1];

/**
 * Undefined is allowed because one entry starts with "character &&": with no character its button
 * stays but opens nothing.
 */
const SCENES: Record<string, GameIntroScene | null | undefined> = {
  Экспромт: impromptuIntroScene({
    sphere: "Работа и карьера",
    topic: "Как спокойно сказать «нет» человеку, который привык слышать «да»",
    cover: libraryCoverPath("cover-impromptu-career"),
  }),
  Самопрезентация: selfIntroIntroScene({
    situation: { id: "client-call", title: "Созвон с клиентом" },
    listener: { id: "client", title: "Клиент" },
  }),
  Убеждение:
    character &&
    persuasionIntroScene({
      situation: { id: "deadline-request", title: "Просьба о сроках" },
      character,
    }),
  Пересказ: retellIntroScene({ level: 2, readSec: 21, title: "Новости одного двора", words: 122 }),
  Дикция: dictionIntroScene({
    card: "Ш и С",
    mode: "Скороговорки",
    tempo: "Обычный",
    cover: libraryCoverPath("cover-diction-tongue-twisters"),
  }),
  Голос: voiceIntroScene({ exercise: "«М-м-м» на одной высоте" }),
  Синонимы: eruditionIntroScene({ word: "быстрый", letter: "С" }),
};

function Intros() {
  const [scene, setScene] = useState<GameIntroScene | null>(null);
  // Holds the look as well as the open state: null is closed, "plain" gives premium={false},
  // "premium" gives true.
  const [count, setCount] = useState<"plain" | "premium" | null>(null);
  const close = () => setScene(null);
  const stop = () => setCount(null);
  // Inside map, scene is the entry and not the state of the same name; ?? null turns a missing
  // entry into the closed state.
  return (
    <div className="kit-line">
      {Object.entries(SCENES).map(([name, scene]) => (
        <Button key={name} size="sm" variant="secondary" onClick={() => setScene(scene ?? null)}>
          {name}
        </Button>
      ))}
      <Button size="sm" variant="quiet" onClick={() => setCount("plain")}>
        3, 2, 1 над текстом
      </Button>
      <Button size="sm" variant="quiet" onClick={() => setCount("premium")}>
        3, 2, 1 перед игрой
      </Button>
      {scene && <GameIntroFlow scene={scene} countdown onStart={close} onCancel={close} />}
      {count && <PrompterCountdown premium={count === "premium"} onDone={stop} onCancel={stop} />}
    </div>
  );
}

export default {
  group: "Поверх экрана",
  title: "Перед раундом",
  content: <Intros />,
} satisfies KitSection;
