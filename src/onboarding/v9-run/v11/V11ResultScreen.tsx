/*
 * Presents the analysed first phrase: how long the analysis took, the findings, the first day of
 * the streak and a line about tomorrow's reminder. Until the take has arrived a skeleton fills the
 * room and the main action is disabled. The same tomorrow state feeds the streak card and the
 * reminder line, so the two agree. The ceremony may lie over this screen, and the main action is
 * hidden for that time.
 */
import { deviceTimeZone } from "../../../core/device/time-zone";
import { inQuotes } from "../../../core/quotes";
import { TomorrowReminderLine } from "../../../home/TomorrowReminderLine";
import { tomorrowHourOnDevice } from "../../../home/tomorrow-reminder";
import { useTomorrowReminder } from "../../../home/use-tomorrow-reminder";
import { StreakFlame } from "../../../ui/brand/StreakFlame";
import { classNames } from "../../../ui/class-names";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Icon } from "../../../ui/icons/Icon";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import { tgux170Enabled } from "../../../ui/switches/trainer-looks";
import { ListenLink, RESULT_TITLE, TipBand } from "../../first-take/ResultPieces";
import {
  analysisTimeLine,
  type FirstTakeResultView,
  firstTakeResultV11,
} from "../../first-take/result-lines";
import { type ResultScreenProps, useShownTake } from "../../first-take/use-shown-take";
import { CountUp } from "../../shared/CountUp";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { useMainAction } from "../../shared/use-main-button";
import { V11TopBar } from "../../shared/V11TopBar";
import "../../../ui/patterns/Stats.css";
import "./v11.css";

/**
 * V11Look looks this id up to return focus after the ceremony, so it has to stay on the title in
 * the bar.
 */
export const RESULT_TITLE_ID = "frv11-result-title";
const COUNT_MS = 800;

interface V11ResultScreenProps extends ResultScreenProps {
  platform: FirstRunPlatform;
  still: boolean;
  /** By the ceremony. */
  covered: boolean;
}

export function V11ResultScreen(props: V11ResultScreenProps) {
  const { platform, still, covered, elapsedMs, localFeatures, canPlay, onPlay, onContinue } = props;
  const take = useShownTake(props);
  // Stays falsy while there is no take, and that one value decides between skeleton and findings
  // and whether the person may go on.
  const view = take && firstTakeResultV11({ ...take, localFeatures });
  // A missing or zero duration gives false, so the clock line is left out instead of showing an
  // empty time.
  const time = elapsedMs !== null && elapsedMs > 0 && analysisTimeLine(elapsedMs, tgux170Enabled());
  const tomorrow = useTomorrowReminder(platform === "telegram" ? undefined : null);
  // Needs both a reminder and an hour that can be told in the device's time zone. When it holds,
  // the streak card drops its own words about tomorrow, which would repeat the reminder line
  // below.
  const isReminded =
    tomorrow.reminder && tomorrowHourOnDevice(tomorrow.reminder, deviceTimeZone()) !== null;
  // Hiding matters because the action may be the messenger's own button, which lies outside the
  // page and which a dialog can't cover.
  const action = useMainAction(
    platform,
    { text: "Дальше", disabled: !view, onClick: onContinue },
    { hidden: covered },
  );

  return (
    <DetailFrame bar={<V11TopBar title={RESULT_TITLE} titleId={RESULT_TITLE_ID} />} action={action}>
      {time && (
        <p className={classNames("sv-run-clock sv-v11-time", time.onTarget && "is-on-target")}>
          <Icon name="clock" size={16} />
          {time.text}
        </p>
      )}
      {view ? (
        <>
          <Findings view={view} still={still} />
          <div className="sv-card sv-v11-day">
            <p>
              <b>День 1 начат</b>{" "}
              <small>{isReminded ? "Серия — 1 день" : "Серия — 1 день · завтра продолжим"}</small>
            </p>
            <span role="img" aria-label="Серия 1 день">
              <StreakFlame size="lg" />1
            </span>
          </div>
          <TomorrowReminderLine state={tomorrow} />
          {canPlay && <ListenLink onPlay={onPlay} />}
        </>
      ) : (
        <SkeletonCard variant="card" />
      )}
    </DetailFrame>
  );
}

/**
 * The quote falls back from the first words to the summary. With both, the words are quoted and
 * the summary follows in small type after a dash. With the summary alone, it takes the quote's
 * place with no heading and no quotation marks. With neither, the section is left out, while the
 * stats and the tip band are still rendered.
 */
function Findings({ view, still }: { view: FirstTakeResultView; still: boolean }) {
  // The stats count up to their values over COUNT_MS, and still is passed on so that CountUp can
  // do without the motion.
  const { stats, firstWords, summary, tip } = view;
  return (
    <div className="sv-card sv-card-raised sv-first-result">
      <div className="sv-stats">
        {stats.map(({ key, value, label }) => (
          <p key={key}>
            <b>
              <CountUp value={value} still={still} durationMs={COUNT_MS} />
            </b>{" "}
            <small>{label}</small>
          </p>
        ))}
      </div>
      {(firstWords || summary) && (
        <section className="sv-first-result__words" aria-label="Первые слова">
          {firstWords && <p className="sv-eyebrow">Первые слова</p>}
          <p className="sv-quote">{firstWords ? inQuotes(firstWords) : summary}</p>
          {firstWords && summary && <p className="sv-small">— {summary}</p>}
        </section>
      )}
      <TipBand tip={tip} />
    </div>
  );
}
