/*
 * Draws the welcome with its one main action, recording a phrase. That action has two possible
 * places: the messenger's own button, set up through useWelcomeAction, or a button on the page,
 * drawn only outside the messenger. Both call `record`, which stores a rectangle for the next
 * screen and then calls onRecord.
 */
import { useRef } from "react";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../api/trainers/trainer-constants";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { putScreenHandoff } from "../../ui/kit/screen-handoff";
import { useMarkLanding, useWelcomeAction } from "../shared/use-welcome";
import { GreetingFoot, type GreetingWays, WelcomeStage } from "../shared/WelcomeStage";

export const WOW_WELCOME_COPY = {
  title: "Говорите ясно.",
  gold: `Проверим за ${FIRST_RUN_PHRASE_MAX_SEC} секунд.`,
  lead: "Скажите фразу о себе — сразу покажем темп, паузы и первые слова.",
  record: "Записать фразу о себе",
} as const;

/** Where the messenger's main button is, which the page can't measure. */
const welcomeCtaFallbackRect = () =>
  new DOMRect(16, window.innerHeight - 56, Math.max(0, window.innerWidth - 32), 48);

interface WowWelcomeProps extends GreetingWays {
  still: boolean;
  /** False in a replay, which the statistics don't hear of. */
  reports?: boolean;
  onRecord: () => void;
}

export function WowWelcome({ still, reports = true, onRecord, ...ways }: WowWelcomeProps) {
  const actions = useRef<HTMLDivElement>(null);
  const landing = useMarkLanding(still);
  const isInMessenger = useWelcomeAction(
    ways.platform,
    WOW_WELCOME_COPY.record,
    record,
    reports ? undefined : () => {},
  );

  function record() {
    // Measured at the press, while the button is still laid out, hence before onRecord. The query
    // takes the first .sv-button among the actions, so the record button has to stay ahead of
    // others. With none found the fallback serves: in a window of 390 by 800 it is 358 wide and 48
    // high, at 16, 744.
    const button = actions.current?.querySelector(".sv-button");
    putScreenHandoff({
      rect: button?.getBoundingClientRect() ?? welcomeCtaFallbackRect(),
      src: "",
    });
    onRecord();
  }

  return (
    <WelcomeStage
      platform={ways.platform}
      landing={landing}
      title={WOW_WELCOME_COPY.title}
      gold={WOW_WELCOME_COPY.gold}
      actionsRef={actions}
      actions={
        <>
          {!isInMessenger && (
            <Button full size="lg" icon="mic" haptic={false} onClick={record}>
              {WOW_WELCOME_COPY.record}
            </Button>
          )}
          <GreetingFoot {...ways} />
        </>
      }
    >
      <p className="sv-welcome__lead">
        <BoundText text={WOW_WELCOME_COPY.lead} />
      </p>
    </WelcomeStage>
  );
}
