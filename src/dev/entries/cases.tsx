/*
 * Maps a name from the address to a title and a function that draws one state of an entry. The
 * functions run only when a case is shown, so the unused ones cost no render. Names ending in
 * "/classic" draw the same components as their plain namesakes; the difference comes from the
 * looks that main.tsx sets from the address before the first render.
 */
import type { ReactNode } from "react";
import type { UsageCounter } from "../../api/trainers/usage";
import { EntryLibraryView } from "../../trainers/framework/entry/EntryLibraryView";
import { buildEntryLibrary } from "../../trainers/framework/entry/library";
import {
  ExperienceChangeButton,
  TrainerExperienceChoice,
} from "../../trainers/framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../trainers/framework/entry/TrainerFirstHint";
import { ImpromptuEntry } from "./ImpromptuEntry";
import { SELF_INTRO_LIBRARY, SELF_INTRO_STATS, SelfIntroEntry } from "./SelfIntroEntry";

/** No draws are left today. */
export const SPENT: UsageCounter = {
  used: 3,
  limit: 3,
  remaining: 0,
  allowed: false,
  reason: "free_limit",
  period: "day",
};

/**
 * Stands in for callbacks whose result doesn't matter here, so buttons can be pressed without
 * effect.
 */
const nothing = () => {};

/**
 * The library on its own, built from the same catalogue and statistics that the self-presentation
 * entry uses, so both views agree on what is done.
 */
const Library = () => (
  <EntryLibraryView
    title="Самопрезентация"
    hue="speech-analysis"
    mascot="/trainers/mascot-v1/speech-analysis.webp"
    intro={SELF_INTRO_LIBRARY.intro}
    library={buildEntryLibrary(SELF_INTRO_LIBRARY, SELF_INTRO_STATS, 2)}
    modeControl={<ExperienceChangeButton mode="practice" onChange={nothing} />}
    onBack={nothing}
    onPick={nothing}
  />
);

/** Somebody new, each time the page opens. */
const NEWCOMER = `new.${btoa(JSON.stringify({ sub: String(Date.now()) }))}.new`;

/**
 * The token is made once when the module loads, so new renders keep the same person, and a reload
 * brings another one.
 */
const FirstVisit = () => (
  <div className="sv-screen" data-hue="impromptu">
    <TrainerFirstHint accessToken={NEWCOMER} trainer="trainer" />
    <TrainerExperienceChoice
      onChoose={nothing}
      game={{ art: "/trainers/mascot-v1/impromptu.webp", description: "Тему выберет барабан" }}
      practice={{
        art: "/trainers/topic/cover-impromptu-general.webp",
        description: "Тему выберете вы",
      }}
    />
  </div>
);

/** Cards that are still being dealt. */
const Pending = () => (
  <SelfIntroEntry
    trainer="tongue"
    title="Дикция"
    segments={[]}
    v3={{
      experience: "game",
      onExperience: nothing,
      game: {
        pending: {
          labels: ["№\u00a01", "№\u00a02", "№\u00a03"],
          shown: true,
          label: "Раздаём карточки",
        },
      },
      practice: { sections: [], onOpen: nothing, onClose: nothing },
    }}
  />
);

/** Those that end with "/classic" show the classic entry. */
export const ENTRY_CASES: Partial<Record<string, { title: string; draw: () => ReactNode }>> = {
  "self-intro": { title: "Рычаг", draw: () => <SelfIntroEntry /> },
  "self-intro-pinned": {
    title: "Настройка среди барабанов",
    // Must equal the key of a segment in SelfIntroEntry, where "answer" is the choice of how to
    // reply.
    draw: () => <SelfIntroEntry pinned="answer" />,
  },
  "self-intro-practice": { title: "Каталог", draw: () => <SelfIntroEntry start="practice" /> },
  "self-intro-topic": {
    title: "Выбранная тема",
    // Titles as the catalogue writes them, situation first and then listener. They are looked up
    // as a pair, so a change of wording there has to be repeated here.
    draw: () => <SelfIntroEntry start="practice" chosen={["Питч проекта", "Инвестор"]} />,
  },
  "self-intro-library": { title: "Все сценарии", draw: () => <Library /> },
  "self-intro/classic": { title: "Прежний вид", draw: () => <SelfIntroEntry /> },
  impromptu: { title: "Окна тренажёра", draw: () => <ImpromptuEntry /> },
  "impromptu-spent": {
    title: "На\u00a0сегодня всё",
    // Three of three draws are used before anything has been drawn, so there is no topic to start
    // with and the main button is disabled too.
    draw: () => <ImpromptuEntry counter={SPENT} />,
  },
  "impromptu/classic": { title: "Прежний вид", draw: () => <ImpromptuEntry /> },
  "impromptu-first-visit": { title: "Первый раз", draw: () => <FirstVisit /> },
  "diction/classic": { title: "Прежний вид", draw: () => <Pending /> },
  diction: { title: "Карточки ещё в\u00a0пути", draw: () => <Pending /> },
};
