/*
 * Draws the screens that come before a recording: a failed load, the consent points, and the
 * choice of mode and length. None of them holds state. They read `state`, hand presses to `talk`,
 * and show the outcome when new props arrive. The promises of `talk` are dropped with `void`, so a
 * failure reaches the user through `state.error` or another screen, not through a catch here.
 */
import type { ReactNode } from "react";
import { isComputer } from "../../../core/host/kind";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { FailureText } from "../../../ui/kit/FailureText";
import { Fold } from "../../../ui/kit/Fold";
import { bringIntoViewAtOpening } from "../../../ui/scroll/bring-into-view";
import type { LiveSpeechMode } from "../live-talk-api";
import {
  LIVE_TALK_CONSENT_POINTS,
  liveTalkModeLabel,
  liveTalkPlanOptions,
  liveTalkUnavailableText,
} from "../live-talk-model";
import { LIST, type ViewProps } from "./view-props";

/**
 * Takes no `state`: the text is the same whatever made the load fail, and the button simply runs
 * `talk.load()` again.
 */
export const LoadError = ({ talk, bar }: ViewProps) => (
  <WaitFrame
    bar={bar}
    failed
    title={<FailureText bound text="Не получилось открыть «Живую речь». Проверьте сеть." />}
    action={
      <Button full size="lg" onClick={() => void talk.load()}>
        Повторить
      </Button>
    }
  />
);

/**
 * The short points are built in, so they show even while `speech` is null. The full text is folded
 * below them once it has come and isn't empty. Declining just calls `onClose` and records nothing
 * here, while accepting goes through `talk.accept()`, with `isBusy` turning the button to its
 * loading look until that ends.
 */
export function Consent({ talk, state, bar, onClose }: ViewProps & { onClose: () => void }) {
  const { speech, error, isBusy } = state;
  return (
    <DetailFrame
      bar={bar}
      action={
        <>
          <Button full size="lg" loading={isBusy} onClick={() => void talk.accept()}>
            Принимаю
          </Button>
          <Button full variant="ghost" onClick={onClose}>
            Не сейчас
          </Button>
        </>
      }
    >
      <h2 className="sv-title">Перед первой записью</h2>
      <ul className="sv-live-list">
        {LIVE_TALK_CONSENT_POINTS.map((point) => (
          <li key={point}>
            <BoundText text={point} />
          </li>
        ))}
      </ul>
      {speech?.consent.body && (
        <Fold title="Полный текст согласия">
          <p className="sv-live-consent">{speech.consent.body}</p>
        </Fold>
      )}
      {error && <ErrorNotice text={error} />}
    </DetailFrame>
  );
}

/**
 * The order here is the order of the toggles on the screen. The server's `speech.modes` is asked
 * about "talk" alone: without it the whole row goes, since one mode leaves nothing to choose.
 */
const MODES: LiveSpeechMode[] = ["my_speech", "talk"];

/**
 * Offers a start only when there is a length to choose. If no plan fits, the start button is
 * disabled and the reason takes the place of the lengths, but the list of past talks stays within
 * reach.
 */
export function Setup({ talk, state, bar, talkEnabled }: ViewProps & { talkEnabled: boolean }) {
  const { speech, mode, plannedMinutes, error, isBusy } = state;
  // The lengths, the modes and the reason for having none are all read from `speech`, so there is
  // nothing to draw without it.
  if (!speech) return null;
  // Worked out anew at each render, so the lengths follow the server's limit. A toggle looks
  // pressed where its minutes equal `plannedMinutes`; a planned value that isn't among the options
  // would leave them all unpressed.
  const options = liveTalkPlanOptions(speech.minutes.maxPlan);
  return (
    <DetailFrame
      bar={bar}
      action={
        <>
          <Button
            full
            size="lg"
            icon="mic"
            disabled={options.length === 0}
            loading={isBusy}
            onClick={() => void talk.start()}
          >
            Начать запись
          </Button>
          <Button full variant="secondary" onClick={() => void talk.openList()}>
            {LIST}
          </Button>
        </>
      }
    >
      <div className="sv-live-setup">
        <div>
          <h2 className="sv-title">
            <BoundText text="Запишите своё выступление" />
          </h2>
          <p className="sv-live-lead">
            <BoundText text="Доклад, презентация, выступление на встрече. Разбор придёт через пару минут после записи." />
          </p>
        </div>
        <img
          className="sv-goes-next"
          src="/trainers/mascot-v1/speech-structure.webp"
          alt=""
          draggable={false}
        />
      </div>
      {talkEnabled && speech.modes.includes("talk") && (
        <div>
          <div className="sv-filters sv-filters--wrapped">
            {MODES.map((one) => (
              <Toggle key={one} isOn={one === mode} onPress={() => talk.chooseMode(one)}>
                {liveTalkModeLabel(one)}
              </Toggle>
            ))}
          </div>
          {mode === "talk" && (
            <p className="sv-small">
              <BoundText text="Предупредите собеседника о записи. Разбираем только вашу речь." />
            </p>
          )}
        </div>
      )}
      {options.length > 0 ? (
        <fieldset className="sv-live-plan">
          <legend>Сколько минут записывать</legend>
          <div className="sv-filters sv-filters--wrapped">
            {options.map((minutes) => (
              <Toggle
                key={minutes}
                isOn={minutes === plannedMinutes}
                onPress={() => talk.choosePlan(minutes)}
              >
                {`${minutes} мин`}
              </Toggle>
            ))}
          </div>
        </fieldset>
      ) : (
        <p className="sv-notice">
          <span>
            <BoundText text={liveTalkUnavailableText(speech)} />
          </span>
        </p>
      )}
      {error && (
        <div ref={bringIntoViewAtOpening}>
          <ErrorNotice text={error} />
        </div>
      )}
      <p className="sv-small">
        <BoundText
          text={`Запись идёт, пока экран открыт. ${isComputer() ? "Свернёте окно или смените вкладку" : "Заблокируете телефон"} — запись остановится.`}
        />
      </p>
    </DetailFrame>
  );
}

/**
 * The owner decides what is on. Pressing reports the wish and changes nothing in the toggle
 * itself.
 */
interface ToggleProps {
  isOn: boolean;
  onPress: () => void;
  children: ReactNode;
}

/**
 * That one toggle of a row is on at a time comes from the callers, which compare each value with a
 * single chosen one. Pressing the toggle that is already on calls `onPress` again and doesn't turn
 * it off. `aria-pressed` tells screen readers the state that others see.
 */
const Toggle = ({ isOn, onPress, children }: ToggleProps) => (
  <button type="button" className="sv-filter" aria-pressed={isOn} onClick={onPress}>
    {children}
  </button>
);
