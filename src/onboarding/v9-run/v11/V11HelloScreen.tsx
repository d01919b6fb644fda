/*
 * Greets the newcomer and offers one main action, to speak, with the other ways in placed below
 * it. Inside Telegram that action goes to the messenger's main button, and elsewhere the page
 * draws its own. Both call the same onSpeak with the same label.
 */
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { useTelegramMainButton } from "../../shared/use-main-button";
import { GreetingFoot, WelcomeStage } from "../../shared/WelcomeStage";
import type { GreetingProps } from "../flow/screen-props";
import { HELLO_COPY } from "../SpeakPieces";

export function V11HelloScreen({ onSpeak, ...ways }: GreetingProps) {
  const isInMessenger = useTelegramMainButton(
    { text: HELLO_COPY.speak, onClick: onSpeak },
    { enabled: ways.platform === "telegram" },
  );
  // The flag from the hook keeps the same action from being offered twice.
  const actions = (
    <>
      {!isInMessenger && (
        <Button full size="lg" icon="mic" haptic={false} onClick={onSpeak}>
          {HELLO_COPY.speak}
        </Button>
      )}
      <GreetingFoot {...ways} />
    </>
  );
  return (
    <WelcomeStage
      platform={ways.platform}
      title={HELLO_COPY.title}
      gold={HELLO_COPY.gold}
      actions={actions}
    >
      <p className="sv-welcome__lead">
        <BoundText text={HELLO_COPY.lead} />
      </p>
    </WelcomeStage>
  );
}
