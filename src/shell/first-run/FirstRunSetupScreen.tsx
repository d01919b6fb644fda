/*
 * Lets a new person settle the microphone and speech permissions before the first practice, and
 * lets them go on whatever they choose. `usePermissions` reads the state from the shell on mount
 * and on each return to the page, and `ask` requests one permission or opens the settings. Each
 * answer, from a reading or a request, passes through `take`, which updates the rows and tells the
 * owner about the microphone. The button to continue depends on none of this.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { isAndroidShell } from "../../core/host/kind";
import {
  type NativePermissionState,
  nativePermissions,
  type PermissionState,
} from "../../core/host/native-permissions";
import { onReturn } from "../../core/util/on-return";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import "../../ui/kit/Card.css";
import "./first-run.css";

interface PermissionRow {
  key: "microphone" | "speech";
  art: string;
  title: string;
  text: string;
  /**
   * Null until the shell has answered.
   */
  state: PermissionState | null;
}

function permissionRows(
  answer: NativePermissionState | null,
  followVoice: boolean,
): PermissionRow[] {
  const microphone: PermissionRow = {
    key: "microphone",
    art: "/empty/mic.webp",
    title: "Микрофон",
    text: "Чтобы записывать вашу речь в упражнениях. Запись начинается только по вашей кнопке.",
    state: answer?.microphone ?? null,
  };
  // The speech row needs both the wish to follow the voice and recognition on the device itself.
  // Before the first answer `speechOnDevice` is unknown, so only the microphone row shows.
  if (!followVoice || !answer?.speechOnDevice) return [microphone];
  // Already in the case that the Russian sentence below needs.
  const device = isAndroidShell() ? "телефоне" : "iPhone";
  return [
    microphone,
    {
      key: "speech",
      art: "/firstrun/speech-on-device.webp",
      title: "Распознавание речи",
      text: `Телесуфлёр может идти за вашим голосом. Работает прямо на ${device}.`,
      state: answer.speech,
    },
  ];
}

function permissionStateLabel(state: PermissionState | null): string {
  // Restricted gets a label but no button, as the list offers one only for "undetermined" and
  // "denied".
  if (state === "restricted")
    return `Ограничено на этом ${isAndroidShell() ? "телефоне" : "iPhone"}`;
  if (state === "granted") return "Разрешено";
  if (state === "denied") return "Запрещено";
  return state === "undetermined" ? "Не настроено" : "Проверяем…";
}

interface FirstRunSetupScreenProps {
  followVoice: boolean;
  /**
   * Called after every reading or request, with null when there was no answer, so the owner must
   * accept repeated calls.
   */
  onMicrophone: (state: PermissionState | null) => void;
  onContinue: () => void;
}

/** Offers to settle now what the first practice would ask for. Nothing here has to be allowed. */
export function FirstRunSetupScreen(props: FirstRunSetupScreenProps) {
  const { followVoice, onMicrophone, onContinue } = props;
  const { answer, hasFailed, isAsking, ask } = usePermissions(onMicrophone);
  const microphone = answer?.microphone;

  return (
    <DetailFrame
      className="sv-native-setup"
      title="Подготовим Sanvel к первой практике"
      lead="Каждое разрешение — только по вашему нажатию. Дать его можно и позже, прямо в упражнении."
      bar={
        <img
          className="sv-native-setup__art"
          src="/communications/mascot-v2/onboarding_finish_setup.jpg"
          alt=""
        />
      }
      action={
        <Button full size="lg" onClick={onContinue}>
          Продолжить
        </Button>
      }
    >
      <ul className="sv-card sv-native-permissions">
        {permissionRows(answer, followVoice).map(({ key, art, title, text, state }) => (
          <li key={key}>
            <img src={art} alt="" width={52} height={52} />
            <div>
              <b>{title}</b>
              <p className="sv-small">
                <BoundText text={text} />
              </p>
              <p className="sv-native-permissions__state" data-state={state}>
                {state === "granted" && <Icon name="check" size={16} />}
                {permissionStateLabel(state)}
              </p>
              {(state === "undetermined" || state === "denied") && (
                <Button
                  size="sm"
                  variant="secondary"
                  disabled={isAsking}
                  onClick={() => void ask(key, state)}
                >
                  {state === "denied" ? "Открыть Настройки" : "Настроить"}
                </Button>
              )}
            </div>
          </li>
        ))}
      </ul>
      {(microphone === "denied" || microphone === "restricted") && (
        <p className="sv-small">
          Без микрофона голосовые упражнения не запишутся. Материалы и курсы доступны и так.
        </p>
      )}
      {hasFailed && (
        <p className="sv-small" role="status">
          {`Не получилось узнать состояние разрешений. ${isAndroidShell() ? "Телефон" : "iPhone"} спросит их сам, когда упражнение начнёт запись.`}
        </p>
      )}
    </DetailFrame>
  );
}

function usePermissions(onMicrophone: (state: PermissionState | null) => void) {
  const [answer, setAnswer] = useState<NativePermissionState | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const [isAsking, setAsking] = useState(false);
  // A ref beside the state: it changes at once, while `isAsking` disables the buttons only at the
  // next render. A quick second tap in between is stopped by the ref.
  const asking = useRef(false);

  function take(next: NativePermissionState | null) {
    setFailed(next === null);
    // A failed reading keeps the last known rows on screen and adds the failure text, but the
    // owner is still told null for the microphone.
    if (next) setAnswer(next);
    onMicrophone(next?.microphone ?? null);
  }
  // An effect event sees the newest `onMicrophone` on each call, so the effect below can keep its
  // empty list and subscribe once.
  const read = useEffectEvent(async () => take(await nativePermissions.read()));
  useEffect(() => {
    void read();
    // They may come back from the system's settings.
    return onReturn(() => void read());
  }, []);

  async function ask(key: PermissionRow["key"], state: PermissionState) {
    if (asking.current) return;
    hapticImpact("light");
    // A denied permission can be changed only in the settings, so no request is made. The busy
    // marks stay unset here; the new state arrives with the reading on return.
    if (state === "denied") return nativePermissions.openSettings();
    // Set before the wait and cleared after the answer is taken, so one request runs at a time,
    // whichever row it came from.
    asking.current = true;
    setAsking(true);
    const request = key === "speech" ? "requestSpeech" : "requestMicrophone";
    // The answer holds the state of both permissions, so one request refreshes every row.
    take(await nativePermissions[request]());
    asking.current = false;
    setAsking(false);
  }
  return { answer, hasFailed, isAsking, ask };
}
