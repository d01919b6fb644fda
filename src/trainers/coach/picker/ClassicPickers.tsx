/*
 * Draws the question of game or practice and the two pickers for practice, a library for
 * self-presentation and a form for persuasion. None of them opens a session: they report the
 * experience or a finished start through callbacks, and the parent decides what comes next. The
 * library starts at once when a situation and listener are picked, while the form collects its
 * fields and waits for the button. The question and the form share one frame; the library brings
 * its own view.
 */
import { type ReactNode, useState } from "react";
import { inQuotes } from "../../../core/quotes";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { EntryLibraryView } from "../../framework/entry/EntryLibraryView";
import { withEntryExtras } from "../../framework/entry/extras";
import type { TrainerEntryProps, TrainerExperience } from "../../framework/entry/props";
import {
  ExperienceChangeButton,
  TrainerExperienceChoice,
} from "../../framework/entry/TrainerExperienceChoice";
import { useTrainerLevel } from "../../framework/entry/trainer-level";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { type CoachFamily, PERSUASION, SELF_PRESENTATION } from "../family";
import { PERSUASION_SCENARIOS } from "../scenarios";
import { findSelfIntroChoice, type PracticeStart } from "./choice";
import { usePersuasionSetup } from "./persuasion-setup";
import { useMarkedSelfIntros } from "./practice-groups";

/**
 * The nested Record makes the compiler ask for both texts whenever a kind or an experience is
 * added.
 */
const EXPERIENCES: Record<CoachFamily["kind"], Record<TrainerExperience, string>> = {
  self: {
    game: "Получите ситуацию и слушателя, скажите первую речь и разберите её",
    practice: "Выберите ситуацию и слушателя, подготовьте ответ и повторите запись",
  },
  persuasion: {
    game: "Получите ситуацию и собеседника, ответьте и разберите речь",
    practice: "Выберите ситуацию и собеседника, подготовьте ответ и повторите запись",
  },
};

interface FramedProps {
  family: CoachFamily;
  onBack: () => void;
}

/**
 * The family supplies trainer, colour and title, so a screen inside passes only its content.
 * Closing the frame calls the given onBack.
 */
const Framed = ({ family, onBack, children }: FramedProps & { children: ReactNode }) => (
  <TrainerRoundScreen
    trainer={family.trainer}
    hue={family.hue}
    title={family.title}
    onClose={onBack}
  >
    {children}
  </TrainerRoundScreen>
);

export function ExperienceQuestion({
  family,
  onBack,
  onChoose,
}: FramedProps & { onChoose: (experience: TrainerExperience) => void }) {
  // Only the descriptions and the game picture depend on the family; the practice picture is the
  // same for both.
  const { game, practice } = EXPERIENCES[family.kind];
  return (
    <Framed family={family} onBack={onBack}>
      <TrainerExperienceChoice
        game={{ art: family.art, description: game }}
        practice={{ art: "/achievements/mascot-v1/streak_7.webp", description: practice }}
        onChoose={onChoose}
      />
    </Framed>
  );
}

/**
 * Both pickers take the same props so that the parent can choose between them and render either
 * one. onBack leaves the picker, and onChangeMode returns to the question of game or practice.
 */
interface ClassicPickerProps {
  accessToken: string;
  onBack: () => void;
  onChangeMode: () => void;
  onStart: (start: PracticeStart) => void;
}

/**
 * onBack is left out on purpose of the destructuring: every way back from the library, the entry
 * extras included, goes through onChangeMode.
 */
export function SelfIntroLibrary({ accessToken, onChangeMode, onStart }: ClassicPickerProps) {
  const { trainer, title, hue, art } = SELF_PRESENTATION;
  // The trainer level is read first because the marks are worked out from it.
  const { intro, marks } = useMarkedSelfIntros(accessToken, useTrainerLevel(trainer, accessToken));
  const { top } = withEntryExtras<TrainerEntryProps>({
    trainer,
    accessToken,
    onBack: onChangeMode,
  });
  return (
    <EntryLibraryView
      title={title}
      hue={hue}
      mascot={art}
      intro={intro}
      library={marks}
      levelSlot={top}
      modeControl={<ExperienceChangeButton mode="practice" onChange={onChangeMode} />}
      onBack={onChangeMode}
      onPick={(situation, listener) => {
        // A pair without a matching choice does nothing, and the library stays open. The start
        // carries only the choice, with no scenarioId, so the session falls back to the scenario
        // id from the screen's own props.
        const choice = findSelfIntroChoice(situation.id, listener.id);
        if (choice) onStart({ choice });
      }}
    />
  );
}

/**
 * State is split: the scenario id lives here, while the character and the role field come from the
 * setup hook. The two meet in startOf.
 */
export function PersuasionForm({ accessToken, onBack, onChangeMode, onStart }: ClassicPickerProps) {
  const setup = usePersuasionSetup(useTrainerLevel(PERSUASION.trainer, accessToken));
  // The first scenario is selected from the beginning, so the field shows a value before anybody
  // touches it. The empty string only covers an empty list.
  const [scenarioId, setScenarioId] = useState(PERSUASION_SCENARIOS[0]?.id ?? "");
  const { characters, character } = setup;
  // Worked out anew on each render and not stored, so it cannot lag behind the fields. Without a
  // start the button is disabled, and the check in its handler also narrows the type for onStart.
  const start = setup.startOf(scenarioId);

  return (
    <Framed family={PERSUASION} onBack={onBack}>
      <DetailFrame
        aria-label={`${PERSUASION.title}: подготовка`}
        action={
          <Button full size="lg" disabled={!start} onClick={() => start && onStart(start)}>
            Подготовить ответ
          </Button>
        }
      >
        <div>
          <ExperienceChangeButton mode="practice" onChange={onChangeMode} />
          <h2 className="sv-title">Выберите условия</h2>
          <p className="sv-small">
            Сначала подготовьте мысль, затем запишите ответ. После разбора можно повторить запись.
          </p>
        </div>
        <div className="sv-coach-picker">
          {setup.roleField}
          <Select
            label="Ситуация"
            options={PERSUASION_SCENARIOS}
            value={scenarioId}
            note={PERSUASION_SCENARIOS.find(({ id }) => id === scenarioId)?.prompt}
            onChange={setScenarioId}
          />
          <Select
            label="Собеседник"
            options={characters}
            value={character?.id}
            note={character && `${character.title}: ${inQuotes(character.line)}`}
            onChange={setup.setCharacterId}
          />
        </div>
      </DetailFrame>
    </Framed>
  );
}

interface SelectProps {
  label: string;
  /**
   * Only id and title are needed, and readonly lets the constant scenario list and the characters
   * share one component.
   */
  options: readonly { id: string; title: string }[];
  value: string | undefined;
  /**
   * Undefined when nothing matches the value; the paragraph is then still drawn, but empty.
   */
  note: string | undefined;
  onChange: (id: string) => void;
}

/**
 * The label wraps the select, which ties them together without an id. onChange passes on the
 * chosen id instead of the event, so a state setter such as setScenarioId fits directly.
 */
const Select = ({ label, options, value, note, onChange }: SelectProps) => (
  <div>
    <label className="sv-field">
      <span className="sv-field-label">{label}</span>
      <select className="sv-input" value={value} onChange={({ target }) => onChange(target.value)}>
        {options.map(({ id, title }) => (
          <option key={id} value={id}>
            {title}
          </option>
        ))}
      </select>
    </label>
    <p className="sv-field-foot">{note}</p>
  </div>
);
