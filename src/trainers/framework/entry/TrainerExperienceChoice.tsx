import { resolveArtFallback } from "../../../ui/art-fallback";
import { Card } from "../../../ui/kit/Card";
import type { TrainerExperience } from "./props";
import "./TrainerExperienceChoice.css";

const NAMES: Record<TrainerExperience, string> = { game: "Игра", practice: "Практика" };

interface ExperienceOption {
  /** Picture path. */
  art: string;
  description: string;
}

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
  const options = { game, practice };
  return (
    <section className="sv-experience" aria-label="Выберите режим">
      <h2 className="sv-title">Как хотите заниматься?</h2>
      {(["game", "practice"] as const).map((experience) => (
        <Card key={experience} haptic={false} onClick={() => onChoose(experience)}>
          <img src={resolveArtFallback(options[experience].art)} alt="" width={88} height={88} />
          <span>
            <b>{NAMES[experience]}</b>
            <small>{options[experience].description}</small>
          </span>
        </Card>
      ))}
      {remember && (
        <p className="sv-small">
          Запомним выбор для этого тренажёра. Его можно сменить в любой момент.
        </p>
      )}
    </section>
  );
}

interface ExperienceChangeButtonProps {
  mode: TrainerExperience;
  onChange: () => void;
}

export const ExperienceChangeButton = ({ mode, onChange }: ExperienceChangeButtonProps) => (
  <button type="button" className="sv-link" onClick={onChange}>
    {`${NAMES[mode]} · сменить режим`}
  </button>
);
