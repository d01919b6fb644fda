/*
 * Shows one browsed card with its filters, step controls and reading help, in one of two shells.
 * The state lives in the object from useBrowse: the controls call its methods, and the next render
 * draws the card they lead to. The trainer-look switch picks the shell, and with it where the way
 * back and the two leaf buttons stand. Until a card is found, the filters and the status are still
 * drawn, but nothing that needs a card.
 */
import { useTelegramBackAvailable } from "../../../core/bridge/back-handlers";
import { classNames } from "../../../ui/class-names";
import { useTrainerRoundV11 } from "../../../ui/switches/trainer-looks";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { PracticeScreenHead } from "../../framework/head/PracticeScreenHead";
import { DictionFormatSwitch } from "../card/CardFace";
import { DictionFrame } from "../DictionFrame";
import { DICTION_COPY } from "../diction-copy";
import { DICTION_MODES, entryModeTitle, normalizeDictionMode } from "../diction-modes";
import {
  BrowsedCard,
  BrowseStatus,
  CountLine,
  HowToRead,
  instructionOf,
  LeafButton,
  LevelSelect,
  PartSteps,
  readingOf,
} from "./BrowsePieces";
import { useBrowse } from "./use-browse";

interface DictionPracticeBrowseProps {
  accessToken: string;
  /**
   * Id of a card to open on. It takes effect once the deck has loaded and holds that card; an
   * unknown id leaves the remembered place alone.
   */
  initialItemId?: string;
  /**
   * Matters only without the frame, where the heading draws the way back. The frame goes by the
   * host's back button instead.
   */
  showInlineBack?: boolean;
  onBack: () => void;
  /** Back to the choice between game and practice. */
  onTraining: () => void;
}

/** Free practice on a screen of its own: cards to read, and no recording. */
export function DictionPracticeBrowse({
  accessToken,
  initialItemId,
  showInlineBack = true,
  onBack,
  onTraining,
}: DictionPracticeBrowseProps) {
  const browse = useBrowse(accessToken, initialItemId);
  const isFramed = useTrainerRoundV11();
  const hasHostBack = useTelegramBackAvailable();
  const { card } = browse;

  // Undefined while there is no card, so neither shell gets leaf buttons then. The frame takes
  // this as its action; the unframed page places it after the part steps.
  const navigation = card && (
    <div className="sv-diction-pair">
      <LeafButton browse={browse} step={-1} />
      <LeafButton browse={browse} step={1} />
    </div>
  );

  // The mode select yields a plain string, which passes through normalizeDictionMode because
  // chooseMode accepts only a DictionMode.
  const page = (
    <section
      className={classNames(!isFramed && "sv-screen", "sv-diction")}
      data-hue="diction"
      aria-label="Карточки дикции без записи"
    >
      {!isFramed && (
        <PracticeScreenHead
          modeId="tongue"
          accessToken={accessToken}
          title={DICTION_COPY.title}
          description="Выбор карточек · без записи"
          showInlineBack={showInlineBack}
          onBack={onBack}
        />
      )}
      <ExperienceChangeButton mode="practice" onChange={onTraining} />
      <p className="sv-small">
        Читайте вслух в удобном темпе. Можно выбрать любой доступный уровень и листать карточки.
      </p>
      <div className="sv-diction-browse__filters">
        <select
          className="sv-input"
          aria-label="Раздел"
          value={browse.mode}
          onChange={({ target }) => browse.chooseMode(normalizeDictionMode(target.value))}
        >
          {DICTION_MODES.map(({ id, title }) => (
            <option key={id} value={id}>
              {title}
            </option>
          ))}
        </select>
        <LevelSelect browse={browse} />
      </div>
      <BrowseStatus browse={browse} />
      {card && (
        <>
          <CountLine browse={browse} card={card} />
          <BrowsedCard
            browse={browse}
            card={card}
            head={<p className="sv-eyebrow">{entryModeTitle(card.mode)}</p>}
          />
          <PartSteps browse={browse} card={card} />
          {!isFramed && navigation}
          <DictionFormatSwitch {...readingOf(browse, card)} />
          <p className="sv-small">{instructionOf(browse)}</p>
          <HowToRead card={card} />
        </>
      )}
    </section>
  );

  // The frame's own close control is asked for only when Telegram offers no back button, so the
  // two do not appear together.
  return isFramed ? (
    <DictionFrame onClose={onBack} showClose={!hasHostBack} action={navigation}>
      {page}
    </DictionFrame>
  ) : (
    page
  );
}
