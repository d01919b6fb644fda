import type { ImpromptuScreenModel } from "../screen/use-screen";

/** What there is to say of the topic, or of its absence. */
export function EntryNotes({ screen }: { screen: ImpromptuScreenModel }) {
  const { taskHint, roundHint, looks, isPractice, entryAction } = screen;
  const keepsPlace = looks.hasLever && !isPractice;
  return (
    <>
      {entryAction.kind === "none" && entryAction.reason === "reel_off" && (
        <p className="sv-small" role="status">
          Прокрутка тем временно недоступна.
        </p>
      )}
      {taskHint && <p className="sv-small sv-impromptu-hint">{taskHint}</p>}
      {!taskHint && roundHint && keepsPlace && (
        // The machine stands still while its topic comes.
        <p className="sv-small sv-impromptu-hint is-awaited" aria-hidden="true">
          {roundHint}
        </p>
      )}
    </>
  );
}
