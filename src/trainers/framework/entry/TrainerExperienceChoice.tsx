/*
 * Asks whether to train as a game or as practice, and reports the answer through a callback
 * without storing it. `TrainerExperienceChoice` supplies fixed names, order and note, then hands
 * over to `ExperienceQuestion`, which draws whatever options it is given. The change button shares
 * the same names but stands apart from the question.
 */
import { resolveArtFallback } from "../../../ui/art-fallback";
import { Card } from "../../../ui/kit/Card";
import type { TrainerExperience } from "./props";
import "./TrainerExperienceChoice.css";

/**
 * The record type makes the compiler ask for a name here as soon as a new experience is added.
 */
const NAMES: Record<TrainerExperience, string> = { game: "Игра", practice: "Практика" };

interface ExperienceOption {
  /** Picture path. */
  art: string;
  description: string;
}

/**
 * Extending the record turns each experience into a required prop of its own, here `game` and
 * `practice`.
 */
interface TrainerExperienceChoiceProps extends Record<TrainerExperience, ExperienceOption> {
  onChoose: (experience: TrainerExperience) => void;
  /** Says that the choice will be kept. */
  remember?: boolean;
}

/** The first question of the classic trainers. */
export function TrainerExperienceChoice({
  onChoose,
  game,
  practice,
  remember = true,
}: TrainerExperienceChoiceProps) {
  // Gathers the two props for lookup by key. The order on screen comes from the array below, not
  // from this object.
  const options = { game, practice };
  return (
    <ExperienceQuestion
      label="Выберите режим"
      options={(["game", "practice"] as const).map((experience) => ({
        experience,
        name: NAMES[experience],
        ...options[experience],
      }))}
      note={
        remember ? "Запомним выбор для этого тренажёра. Его можно сменить в любой момент." : null
      }
      onChoose={onChoose}
    />
  );
}

interface ExperienceQuestionProps {
  label: string;
  options: readonly (ExperienceOption & { experience: TrainerExperience; name: string })[];
  /**
   * With null the paragraph under the options is left out.
   */
  note: string | null;
  onChoose: (experience: TrainerExperience) => void;
}

/** The same for a trainer that has its own words and order. */
export const ExperienceQuestion = ({ label, options, note, onChoose }: ExperienceQuestionProps) => (
  <section className="sv-experience" aria-label={label}>
    <h2 className="sv-title">Как хотите заниматься?</h2>
    {options.map(({ experience, name, art, description }) => (
      <Card key={experience} haptic={false} onClick={() => onChoose(experience)}>
        <img src={resolveArtFallback(art)} alt="" width={88} height={88} />
        <span>
          <b>{name}</b>
          <small>{description}</small>
        </span>
      </Card>
    ))}
    {note && <p className="sv-small">{note}</p>}
  </section>
);

interface ExperienceChangeButtonProps {
  /**
   * The mode in use now, not the one to switch to: "game" reads "Игра · сменить режим".
   */
  mode: TrainerExperience;
  onChange: () => void;
}

export const ExperienceChangeButton = ({ mode, onChange }: ExperienceChangeButtonProps) => (
  <button type="button" className="sv-link" onClick={onChange}>
    {`${NAMES[mode]} · сменить режим`}
  </button>
);
