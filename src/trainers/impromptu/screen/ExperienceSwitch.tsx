/*
 * Draws the control that changes between game and practice, and hands the current topic's id to
 * the handler, or null with no topic. The fieldset disables the button inside it while a topic is
 * drawn or counted.
 */
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import type { ImpromptuScreenModel } from "./use-screen";

/** Back to the question whether to play or to practise. */
export function ExperienceSwitch({
  screen: { props, session, isDrawing },
}: {
  screen: ImpromptuScreenModel;
}) {
  const { experience, onChangeExperience } = props;
  if (!onChangeExperience) return null;
  return (
    <fieldset className="sv-experience-switch" disabled={isDrawing}>
      <ExperienceChangeButton
        mode={experience}
        onChange={() => onChangeExperience(session.state.topic?.id ?? null)}
      />
    </fieldset>
  );
}
