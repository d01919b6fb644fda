/*
 * Draws the card shown before the first spoken take: the scene's picture and text, three hints on
 * what to say, and the ways on. t10Situation turns the situation key into the picture, the scene
 * text and the hint of the second row. The handlers are gathered in `on`, and the bar, the main
 * button and the links call them. While the microphone is being asked for, the later link has no
 * handler, but the text link and the way back keep theirs.
 */
import type { T10SituationKey } from "../../../api/onboarding/first-run-vocabulary";
import { SelfIntroStepArt } from "../../../trainers/framework/SelfIntroStepArt";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { RunLink } from "../../shared/RunLink";
import { type FirstRunPlatform, LATER_LABEL } from "../../shared/run-platform";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { t10Situation } from "../run/options";
import "../../../ui/kit/Card.css";
import "./T10Situation.css";

const TITLE = "Давайте познакомимся";

interface T10SituationProps {
  platform: FirstRunPlatform;
  still: boolean;
  situation: T10SituationKey | null;
  /** The microphone is being asked for. */
  starting: boolean;
  onRecord: () => void;
  onText: () => void;
  onBack: () => void;
  onLater?: () => void;
}

/** Where take 1 is spoken, and what goes into it. */
export function T10Situation({ platform, still, situation, starting, ...on }: T10SituationProps) {
  useNoMainButton(platform);
  // Null is passed on as it is, so what stands in for a missing situation is settled in
  // t10Situation alone.
  const { sceneArt, situ, use } = t10Situation(situation);
  // The order matters: a row's index is the step handed to SelfIntroStepArt, so 0 goes with the
  // name, 1 with the work and 2 with the strong side. The names double as React keys and must stay
  // different.
  const parts = [
    ["Имя", "Меня зовут…"],
    ["Дело", use],
    ["Сильное", "Лучше всего у меня…"],
  ];

  const action = (
    <>
      <Button full size="lg" ariaDisabled={starting} onClick={on.onRecord}>
        Начать запись
      </Button>
      <div className="sv-run-links">
        <RunLink label="Не могу говорить — напишу" onClick={on.onText} />
        <RunLink label={LATER_LABEL} onClick={!starting && on.onLater} />
      </div>
    </>
  );
  return (
    <T10Screen
      name="situation"
      label={TITLE}
      still={still}
      bar={<T10Header eyebrow="Попытка 1 · ситуация" onBack={on.onBack} />}
      title={TITLE}
      action={action}
    >
      <div className="sv-card sv-card-raised sv-t10-scene">
        <img src={sceneArt} alt="" decoding="async" />
        <p>
          <BoundText text={situ} />
        </p>
      </div>
      <ul className="sv-card sv-t10-list sv-t10-say" aria-label="Что сказать">
        {parts.map(([name, hint], step) => (
          <li key={name} className="sv-t10-beside">
            <SelfIntroStepArt step={step} />
            <div>
              <b>{name}</b> <span className="sv-small">{hint}</span>
            </div>
          </li>
        ))}
      </ul>
    </T10Screen>
  );
}
