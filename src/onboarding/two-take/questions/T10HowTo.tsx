/*
 * Explains the two attempts before the first one, and prepares the person for the microphone
 * prompt. The steps are a fixed list; the one changing part is the name of whoever will ask for
 * the microphone, worked out from the host when the page mounts. The page has no progress dots and
 * no skip handler, so the next button is the way forward.
 */
import { useState } from "react";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { upperFirst } from "../../../core/first-letter";
import { BoundText } from "../../../ui/kit/BoundText";
import { createMicPermissionAdapter } from "../../../voice/mic/mic-permission";
import { MIC_ASKERS } from "../../first-take/MicPrompt";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Icon, T10Screen } from "../chrome/T10Screen";
import { NextButton, type T10QuestionProps } from "./QuestionPieces";
import "../../../ui/kit/Card.css";

const STEPS = [
  {
    art: "one",
    title: `${FIRST_RUN_PHRASE_MAX_SEC} секунд о себе`,
    line: "Имя, чем занимаетесь, что получается лучше всего",
  },
  { art: "two", title: "Покажем, как сказать сильнее", line: "На ваших же словах, три варианта" },
  { art: "three", title: "Скажете ещё раз", line: "И увидите рост в баллах" },
];

/**
 * Two layers of one icon, in drawing order. `T10Icon` uses each path as its key, so the same path
 * can't appear twice.
 */
const T10_MIC_ART = [
  "/firstrun/mic/onboarding-mic-permission-v2-base@2x.webp",
  "/firstrun/mic/onboarding-mic-permission-v2-mascot-f01@2x.webp",
];

export function T10HowTo({ platform, still, onNext, onBack }: Omit<T10QuestionProps, "onSkip">) {
  useNoMainButton(platform);
  // The initializer runs once per mount, so the adapter isn't created again on later renders. The
  // first letter is raised because the asker opens the sentence below.
  const [asker] = useState(() => upperFirst(MIC_ASKERS[createMicPermissionAdapter().host]));
  return (
    <T10Screen
      name="howto"
      label="Как это будет"
      still={still}
      bar={<T10Header onBack={onBack} />}
      title="Две попытки — и вы услышите разницу"
      action={<NextButton onClick={onNext} />}
    >
      <ol className="sv-card sv-card-raised sv-t10-list sv-t10-howto">
        {STEPS.map(({ art, title, line }, index) => (
          <li key={art} className="sv-t10-beside">
            <T10Icon layers={[`/trainers/b10/card-${art}@2x.webp`]} />
            <div>
              <b>
                {index + 1}. {title}
              </b>
              <p className="sv-small">
                <BoundText text={line} />
              </p>
            </div>
          </li>
        ))}
      </ol>
      <div className="sv-t10-beside sv-t10-howto__mic">
        <T10Icon layers={T10_MIC_ART} />
        <p>
          <b>
            <BoundText text={`${asker} спросит про микрофон — нажмите «Разрешить».`} />
          </b>{" "}
          Запись идёт, только пока вы говорите.
        </p>
      </div>
    </T10Screen>
  );
}
