import { type ComponentType, useState } from "react";
import { ENTRY_LIBRARY_ART, ENTRY_REEL_ART, reelCoverPath } from "../trainers/framework/art";
import {
  SELF_INTRO_LISTENERS,
  SELF_INTRO_SITUATIONS,
} from "../trainers/framework/catalog/self-intro";
import type {
  EntryDraw,
  EntryTopic,
  TrainerEntryProps,
  TrainerExperience,
} from "../trainers/framework/entry/props";
import { TrainerEntry } from "../trainers/framework/entry/TrainerEntry";

const listenerTitle = (id: string) =>
  SELF_INTRO_LISTENERS.find((listener) => listener.id === id)?.title ?? id;

const SELF_INTRO_DRAW: EntryDraw = {
  memoryKey: "diagnosis:v11",
  columns: [
    { label: "Ситуация", items: SELF_INTRO_SITUATIONS.map(({ title }) => title) },
    {
      label: "Слушатель",
      items: SELF_INTRO_LISTENERS.map(({ title }) => title),
      pairedWith: Object.fromEntries(
        SELF_INTRO_SITUATIONS.map(({ title, listeners }) => [title, listeners.map(listenerTitle)]),
      ),
    },
  ],
};

function selfIntroArt(index: number, value: string) {
  if (index === 1) {
    const listener = SELF_INTRO_LISTENERS.find(({ title }) => title === value);
    return listener && reelCoverPath(ENTRY_REEL_ART.listener(listener.id));
  }
  const situation = SELF_INTRO_SITUATIONS.find(({ title }) => title === value);
  const name = situation && ENTRY_REEL_ART.selfSituation(situation.id);
  return name ? reelCoverPath(name) : null;
}

function SelfIntro({ start = "game" }: { start?: TrainerExperience }) {
  const [experience, setExperience] = useState<TrainerExperience>(start);
  const [topic, setTopic] = useState<EntryTopic | null>(null);
  const [mode, setMode] = useState("voice");
  const props: TrainerEntryProps = {
    trainer: "diagnosis",
    accessToken: "kit",
    title: "Самопрезентация",
    onBack: () => {},
    facts: [
      { icon: "clock", text: "1 минута" },
      { icon: "mic", text: "с\u00a0записью" },
      { icon: "spark", text: "разбор" },
    ],
    draw: SELF_INTRO_DRAW,
    segments: [
      {
        key: "answer",
        label: "Как отвечать",
        value: mode,
        options: [
          { value: "voice", label: "Голосом" },
          { value: "text", label: "Текстом" },
          { value: "chat", label: "Разговором", locked: true },
        ],
        onChange: setMode,
      },
    ],
    action: { label: "Говорить", onClick: () => {} },
    more: [{ label: "История", line: "Прошлые разборы", onClick: () => {} }],
    library: {
      intro: "10 ситуаций и 36 встреч: кому и где вы представляетесь.",
      countBy: "items",
      groups: SELF_INTRO_SITUATIONS.map(({ id, title, listeners, minLevel }) => ({
        id,
        label: title,
        cover: ENTRY_LIBRARY_ART.selfIntro(id),
        minLevel,
        items: listeners.map((listener) => ({ id: listener, label: listenerTitle(listener) })),
      })),
      onPick: (group, item) => ({
        values: [group.label, item.label],
        note: `Выбрано: ${group.label} · ${item.label}`,
      }),
    },
    v3: {
      experience,
      onExperience: setExperience,
      game: { fromDraw: { kinds: ["cover", "portrait"], art: selfIntroArt } },
      practice: {
        sections: [
          {
            title: "Ситуации",
            groups: SELF_INTRO_SITUATIONS.map(({ id, title, listeners, minLevel }) => ({
              id,
              label: title,
              art: ENTRY_LIBRARY_ART.selfIntro(id),
              locked: minLevel > 2,
              lockText: "Откроется на 3 уровне",
              lockHint: "Уровень растёт, когда вы занимаетесь в этом тренажёре",
              share: 0.4,
              items: listeners.map((listener, index) => ({
                id: listener,
                label: listenerTitle(listener),
                done: index === 0,
              })),
            })),
          },
        ],
        onOpen: (groupId, itemId) => {
          const situation = SELF_INTRO_SITUATIONS.find(({ id }) => id === groupId);
          setTopic({
            art: ENTRY_LIBRARY_ART.selfIntro(groupId),
            kicker: listenerTitle(itemId ?? ""),
            title: situation?.title ?? "",
            line: situation?.task,
          });
        },
        topic,
        onClose: () => setTopic(null),
      },
    },
  };
  return <TrainerEntry {...props} />;
}

export const ENTRY_CASES: Partial<Record<string, ComponentType>> = {
  "self-intro": SelfIntro,
  "self-intro-practice": () => <SelfIntro start="practice" />,
};
