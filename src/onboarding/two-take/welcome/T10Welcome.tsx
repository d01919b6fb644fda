/*
 * Draws the greeting of the run: title, a sample pair of attempts, the meaning of the points, and
 * the ways on. useWelcomeAction receives the start label and handler and tells whether the page is
 * in a messenger; if so, the page leaves out its own start button. useMarkLanding supplies the
 * landing state that WelcomeStage needs.
 */
import { useNotifyPrivacy } from "../../../core/host/shell-switches";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { RunLink } from "../../shared/RunLink";
import { type FirstRunPlatform, LATER_LABEL } from "../../shared/run-platform";
import { useMarkLanding, useWelcomeAction } from "../../shared/use-welcome";
import { LegalLine, WelcomeStage } from "../../shared/WelcomeStage";
import type { T10Track } from "../run/steps";
import "./T10Welcome.css";

/**
 * One label for both the hook and the page's own button, so the two can't drift apart.
 */
const START = "Начать";
/**
 * Fixed sample data: the scores are not computed. Labels serve as React keys, and the quotation
 * marks are added when drawn, so a quote must not bring its own outer ones.
 */
const EXAMPLE = [
  { label: "Было", quote: "Ну, я, в общем, веду проекты…", score: 58 },
  { label: "Стало", quote: "Я веду проекты в IT и держу сроки.", score: 81 },
];

interface T10WelcomeProps {
  platform: FirstRunPlatform;
  still: boolean;
  track: T10Track;
  onStart: () => void;
  onLater?: () => void;
}

/** The promise of the run, and two attempts that show it. */
export function T10Welcome({ platform, still, track, onStart, onLater }: T10WelcomeProps) {
  const landing = useMarkLanding(still);
  const newsConsentSeparate = useNotifyPrivacy();
  // The hook's callback passes three arguments while track takes the step and its details, so the
  // middle one is dropped here.
  const isInMessenger = useWelcomeAction(platform, START, onStart, (step, _, details) =>
    track(step, details),
  );

  const actions = (
    <>
      {!isInMessenger && (
        <Button full size="lg" onClick={onStart}>
          {START}
        </Button>
      )}
      <p className="sv-t10-welcome__note">Микрофон спросим позже. Можно и текстом.</p>
      <LegalLine newsConsentSeparate={newsConsentSeparate} />
      <RunLink label={LATER_LABEL} onClick={onLater} />
    </>
  );
  return (
    <WelcomeStage
      className="sv-t10-welcome"
      platform={platform}
      landing={landing}
      title="Говорите увереннее."
      gold="Разница — за 2 минуты."
      actions={actions}
    >
      <figure className="sv-t10-welcome__example">
        <figcaption>Пример · две попытки</figcaption>
        {EXAMPLE.map(({ label, quote, score }) => (
          <p key={label}>
            <small>{label}</small>{" "}
            <i>
              <BoundText text={`«${quote}»`} />
            </i>{" "}
            <b>{score}</b>
          </p>
        ))}
      </figure>
      <p className="sv-t10-welcome__scale sv-goes-next">
        <b>Баллы речи из 100</b> — по делу, ясность, структура, примеры, точные слова.
      </p>
    </WelcomeStage>
  );
}
