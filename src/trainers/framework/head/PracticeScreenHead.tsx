/*
 * Draws a trainer's head: a back button if wanted, the stage with the name, then the description
 * and quota line beside the history button. Each text is taken from the caller first and from the
 * start-now configuration second. Until one of them gives it, the text is null and a skeleton bar
 * holds its place. `memo` compares props one by one, so children or callbacks created anew by the
 * parent make the head render again.
 */
import { memo, type ReactNode } from "react";
import type { BaseTrainerKey } from "../../../api/trainers/start-now";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { BoundText } from "../../../ui/kit/BoundText";
import { SkeletonBar } from "../../../ui/skeleton/pieces";
import { useStartNowConfig } from "../../../ui/state/trainers/start-now";
import { practiceActionById, trainerArtUrl } from "../../../ui/trainer-names";
import { type QuotaState, quotaOutLine } from "../quota";
import { HeadBackButton, HistoryButton } from "./HeadButtons";
import { TrainerHero } from "./TrainerHero";
import "./TrainerHead.css";

interface PracticeScreenHeadProps {
  modeId: BaseTrainerKey;
  accessToken: string | null;
  showHelp?: boolean;
  /**
   * Makes a line only when `quotaOutLine` has words for it; an empty text leaves the line out.
   */
  quotaChip?: QuotaState | null;
  /** A line more under the description. */
  meta?: ReactNode;
  /** Without them the server names the trainer. */
  title?: string;
  description?: string;
  /**
   * Not enough alone: without `onBack` there is no back button.
   */
  showInlineBack?: boolean;
  backLabel?: string;
  onBack?: () => void;
  onHistory?: () => void;
  historyDisabled?: boolean;
  /** Stands where the history button would. */
  children?: ReactNode;
}

/** The head of the first five trainers. */
export const PracticeScreenHead = memo(function PracticeScreenHead({
  modeId,
  accessToken,
  showHelp = false,
  quotaChip,
  meta,
  title,
  description,
  showInlineBack = false,
  backLabel = "Назад",
  onBack,
  onHistory,
  historyDisabled = false,
  children,
}: PracticeScreenHeadProps) {
  const { config, loading } = useStartNowConfig(accessToken);
  // Nothing is named while loading, so a name can't appear and then change. Afterwards
  // `practiceActionById` is asked whatever came of the request, and so a head without a server
  // answer still gets a name.
  const named = loading ? null : practiceActionById(modeId, config);
  const shownTitle = title ?? named?.title ?? null;
  // An empty description counts as given: it draws neither paragraph nor skeleton, while null
  // draws the skeleton.
  const lead = description ?? named?.description ?? null;
  const outLine = quotaChip ? quotaOutLine(quotaChip) : "";

  // The head is busy until both texts are there, even if the caller gave the title at once.
  return (
    <header className="sv-trainer-head" aria-busy={shownTitle === null || lead === null}>
      {showInlineBack && onBack && (
        <div className="sv-trainer-head__bar">
          <HeadBackButton label={backLabel} onBack={onBack} />
        </div>
      )}
      <div className="sv-trainer-head__headline">
        <TrainerHero trainer={modeId} title={shownTitle} mascot={trainerArtUrl(modeId)} />
        {accessToken && showHelp && (
          <SectionHelpTrigger accessToken={accessToken} sectionKey={modeId} />
        )}
      </div>
      <div className="sv-trainer-head__lead">
        <div>
          {lead === null ? (
            <SkeletonBar width="80%" />
          ) : (
            lead && (
              <p className="sv-small">
                <BoundText text={lead} />
              </p>
            )
          )}
          {meta && <div className="sv-small">{meta}</div>}
          {outLine && (
            <p className="sv-trainer-head__quota" role="status">
              {outLine}
            </p>
          )}
        </div>
        {onHistory ? <HistoryButton onOpen={onHistory} disabled={historyDisabled} /> : children}
      </div>
    </header>
  );
});
