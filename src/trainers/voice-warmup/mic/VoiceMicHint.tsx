/*
 * Shows why the microphone gives no measurements, with a title and advice chosen by reason, and
 * offers a button that asks again unless the browser can't give access at all. The request itself
 * belongs to the caller, through onRecheck; only the state of a running check is kept here.
 * Telemetry gets each reason shown and the outcome of each check.
 */
import { useEffect, useRef, useState } from "react";
import { track } from "../../../core/telemetry/queue";
import { Button } from "../../../ui/kit/Button";
import { createMicPermissionAdapter, micSettingsHint } from "../../../voice/mic/mic-permission";
import type { MicHintReason, RecheckResult } from "./mic-trouble";
import type { MicStep } from "./silence-watcher";
import "./VoiceMicHint.css";

const TITLES: Record<MicHintReason, string> = {
  denied: "Нет доступа к микрофону",
  busy: "Микрофон занят другим приложением",
  unsupported: "Этот браузер не даёт доступ к микрофону",
  silent: "Не слышим вас",
};

/**
 * "denied" has no entry, because its advice depends on the host and is put together by the
 * function below.
 */
const ADVICE = {
  busy: "Закройте звонок или другое приложение с микрофоном.",
  unsupported: "Упражнение идёт без измерений. Откройте Sanvel в Telegram или в приложении.",
  silent: "Проверьте микрофон или скажите громче.",
};

const voiceMicSettingsHint = () =>
  micSettingsHint(createMicPermissionAdapter().host, "нажмите «Проверить доступ»");

interface VoiceMicHintProps {
  reason: MicHintReason;
  step: MicStep;
  onRecheck: () => Promise<RecheckResult>;
}

/** Why nothing is measured, and what helps. */
export function VoiceMicHint({ reason, step, onRecheck }: VoiceMicHintProps) {
  const [isChecking, setChecking] = useState(false);
  // Changes at once, while isChecking disables the button only after the next render: a second
  // press in between is stopped by this ref.
  const isRunning = useRef(false);

  useEffect(() => track("voice_mic_hint_shown", { step, reason }), [step, reason]);

  async function recheck() {
    if (isRunning.current) return;
    isRunning.current = true;
    setChecking(true);
    const result = await onRecheck();
    if (result !== "cancelled") track("voice_mic_hint_recheck", { step, result });
    isRunning.current = false;
    setChecking(false);
  }

  return (
    <div className="sv-mic-hint" role="status">
      <b>{TITLES[reason]}</b>
      <p>{reason === "denied" ? voiceMicSettingsHint() : ADVICE[reason]}</p>
      {reason !== "unsupported" && (
        <Button variant="ghost" disabled={isChecking} onClick={recheck}>
          Проверить доступ
        </Button>
      )}
    </div>
  );
}
