/*
 * Draws a trainer's head from texts that its caller already has, so there is no skeleton and no
 * busy state. A bar with back and history comes first, then the stage with the help button, then
 * the description and the quota. The bar and the lead are left out whole when they would have
 * nothing to hold.
 */
import type { ReactNode } from "react";
import { classNames } from "../../../ui/class-names";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import type { SectionHelpKey } from "../../../ui/help/section-help";
import { BoundText } from "../../../ui/kit/BoundText";
import { type ExtraTrainerKey, extraTrainerMascot } from "../extra-trainers";
import { HeadBackButton, HistoryButton } from "./HeadButtons";
import { TrainerHero } from "./TrainerHero";
import "./TrainerHead.css";

/** What is left of a trainer's uses, in its own words. */
export interface QuotaLine {
  label: string;
  /**
   * Puts an ∞ before the label. The sign is hidden from screen readers, so the label has to say
   * the same in words.
   */
  unlimited: boolean;
}

interface TrainerMiniShellProps {
  trainer: ExtraTrainerKey;
  title: string;
  /**
   * Null, undefined and an empty text all leave the paragraph out.
   */
  description?: string | null;
  quota?: QuotaLine | null;
  accessToken: string | null;
  /**
   * Help needs three things together: this key, `showHelp` and an access token.
   */
  helpSection?: SectionHelpKey | null;
  showHelp?: boolean;
  /**
   * When this is off but `onHistory` is given, an empty span takes the back button's place, so the
   * history button remains the second item in the bar.
   */
  showInlineBack?: boolean;
  onBack?: () => void;
  onHistory?: () => void;
  /**
   * Has no effect without `onHistory`, as there is no button then.
   */
  historyDisabled?: boolean;
  /**
   * Come last, still inside the header element.
   */
  children?: ReactNode;
}

/** The head of the trainers that joined later; they say everything themselves. */
export const TrainerMiniShell = ({
  trainer,
  title,
  description,
  quota,
  accessToken,
  helpSection,
  showHelp = false,
  showInlineBack = false,
  onBack,
  onHistory,
  historyDisabled = false,
  children,
}: TrainerMiniShellProps) => (
  <header className="sv-trainer-head">
    {(showInlineBack || onHistory) && (
      <div className="sv-trainer-head__bar">
        {showInlineBack ? <HeadBackButton label="Назад" onBack={onBack} /> : <span />}
        {onHistory && <HistoryButton onOpen={onHistory} disabled={historyDisabled} />}
      </div>
    )}
    <div className="sv-trainer-head__headline">
      <TrainerHero trainer={trainer} title={title} mascot={extraTrainerMascot(trainer)} />
      {accessToken && helpSection && showHelp && (
        <SectionHelpTrigger accessToken={accessToken} sectionKey={helpSection} />
      )}
    </div>
    {(description || quota) && (
      <div className="sv-trainer-head__lead">
        <div>
          {description && (
            <p className="sv-small">
              <BoundText text={description} />
            </p>
          )}
          {quota && (
            <p
              className={classNames("sv-trainer-head__quota", quota.unlimited && "is-unlimited")}
              role="status"
            >
              {quota.unlimited && <span aria-hidden="true">∞ </span>}
              {quota.label}
            </p>
          )}
        </div>
      </div>
    )}
    {children}
  </header>
);
