/*
 * Shows one row for the push notifications of this phone, on iPhone and Android alike.
 * `usePushRow` holds the state and does the work; the component turns its status into a hint with
 * one button, into the switch, or into nothing when the status is `absent`. A press calls back
 * into the hook or opens the phone's settings, and the next state decides what the row offers
 * then. A failed save adds an error beneath the row and doesn't replace it.
 */
import { tellNativeShell } from "../../../core/host/shell-plugin";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { FailureText } from "../../../ui/kit/FailureText";
import { Switch } from "../../../ui/kit/Switch";
import { type PushRowPorts, usePushRow } from "./use-push-row";
import type { PushRowPlatform } from "./use-push-row-platform";

const PUSH_COPY = {
  title: "Уведомления на iPhone",
  askHint: "Напоминание о практике — на экране телефона",
  enable: "Включить",
  onHint: "Напоминания о практике приходят сюда",
  offHint: "Выключены в приложении",
  deniedHint: "Выключены в настройках iPhone",
  openSettings: "Открыть настройки",
  noToken: "Не получилось включить. Попробуйте позже.",
  loadError: "Не получилось проверить. Нужна сеть.",
  retry: "Попробовать ещё раз",
  saveError: "Не сохранилось. Попробуйте ещё раз.",
};

/**
 * Only the texts that name the device differ. The spread must stand first, or it would put the
 * iPhone wording back.
 */
const ANDROID_PUSH_COPY = {
  ...PUSH_COPY,
  title: "Уведомления на телефоне",
  deniedHint: "Выключены в настройках телефона",
};

interface IphonePushRowProps {
  accessToken: string;
  /**
   * Left out, it gives the iPhone wording.
   */
  platform?: PushRowPlatform;
  onChanged: () => void;
  /**
   * Passed on to `usePushRow`; the browser test hands in fakes this way.
   */
  ports?: PushRowPorts;
}

/** Notifications of this phone, whichever kind it is: allow them, switch them, or go to its settings. */
export function IphonePushRow({ accessToken, platform, onChanged, ports }: IphonePushRowProps) {
  const { state, busy, saveError, enable, toggle, reload } = usePushRow(
    accessToken,
    onChanged,
    ports,
  );
  // Has to come before the table below, which has no entry for `absent`, and after the hook, which
  // must run on each render.
  if (state.status === "absent") return null;

  const copy = platform === "android" ? ANDROID_PUSH_COPY : PUSH_COPY;
  // Null means no button: `loading` shows the title alone, and `ready` gets the switch with a hint
  // of its own. `no_token` tries the whole enabling again, while `error` only repeats the check
  // through `reload`.
  const step = {
    loading: null,
    ready: null,
    ask: { hint: copy.askHint, label: copy.enable, act: enable },
    no_token: { hint: copy.noToken, label: copy.retry, act: enable },
    denied: { hint: copy.deniedHint, label: copy.openSettings, act: openSettings },
    error: { hint: <FailureText text={copy.loadError} />, label: copy.retry, act: reload },
  }[state.status];

  return (
    <section className="sv-push-row" aria-label={copy.title} aria-busy={state.status === "loading"}>
      <div className="sv-rows sv-row is-setting">
        <span className="sv-row-text">
          <b>{copy.title}</b>
          {step && <small>{step.hint}</small>}
          {state.status === "ready" && <small>{state.enabled ? copy.onHint : copy.offHint}</small>}
        </span>
        {step && (
          <Button size="sm" variant="secondary" disabled={busy} onClick={step.act}>
            {step.label}
          </Button>
        )}
        {state.status === "ready" && (
          <Switch
            on={state.enabled}
            label={copy.title}
            busy={busy}
            disabled={busy}
            onToggle={toggle}
          />
        )}
      </div>
      {saveError && <ErrorNotice text={copy.saveError} />}
    </section>
  );
}

/**
 * May stand below the component because it is read only on rendering, when the module has already
 * been evaluated.
 */
const openSettings = () => tellNativeShell("openSettings");
