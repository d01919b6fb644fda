/*
 * Joins the microphone gate to the two sheets it needs: one that explains before the platform
 * asks, and one for a refusal. `ensure` runs the gate, which opens the first through
 * `explainer.ask` and the second through `showRefused`; the button of the first answers the
 * question with true. Both sheets live in `element`, so the caller has to render it, or a question
 * asked by the gate would never be seen or answered.
 */
import { useState } from "react";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import { BRAND_ICONS_V2, isWithheldBrandIcon } from "../../ui/brand/icons";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { isFirstRunPolish, useBrandArt, useBrandIcons } from "../../ui/switches/switches";
import {
  createMicPermissionAdapter,
  type MicHost,
  type MicPermissionAdapter,
  micSettingsHint,
} from "../../voice/mic/mic-permission";
import { useQuestion } from "../shared/use-question";
import { createMicGate } from "./first-mic-gate";
import { MIC_ASKERS, MicPrompt } from "./MicPrompt";
import "../shared/RunSheet.css";

interface MicSheetsOptions {
  /** The host's own, unless given. */
  port?: MicPermissionAdapter;
  /** Offered when the microphone is refused. */
  onSkip?: () => void;
  skipLabel?: string;
}

/** The microphone's gate with its two sheets. The caller renders `element` once. */
export function useMicSheets({ port: given, onSkip, skipLabel }: MicSheetsOptions = {}) {
  const explainer = useQuestion();
  const [isRefusalOpen, setRefusalOpen] = useState(false);
  const showRefused = () => setRefusalOpen(true);
  // Made once, on the first render: a different `port` handed in later has no effect.
  const [port] = useState(() => given ?? createMicPermissionAdapter());
  // The gate keeps the callbacks of the first render for good. `showRefused` only uses a state
  // setter, which React keeps the same, so the old copy goes on working.
  const [gate] = useState(() =>
    createMicGate({ port, explain: explainer.ask, refused: showRefused }),
  );
  // Taken off the port and later called on its own, so an adapter's `openSettings` can't rely on
  // `this`.
  const { host, openSettings } = port;

  // Builds a handler that closes the refusal sheet first and then runs the next step, if there is
  // one. The result of that step isn't awaited.
  const closeAnd = (next?: () => unknown) => () => {
    setRefusalOpen(false);
    next?.();
  };
  const element = (
    <>
      <MicExplainerSheet
        open={explainer.isOpen}
        host={host}
        onContinue={() => explainer.answer(true)}
      />
      <MicRefusedSheet
        open={isRefusalOpen}
        host={host}
        onClose={closeAnd()}
        onOpenSettings={openSettings && closeAnd(openSettings)}
        onSkip={onSkip && closeAnd(onSkip)}
        skipLabel={skipLabel}
      />
    </>
  );
  // `showRefused` is handed out too, so a caller can open the refusal sheet without going through
  // `ensure`.
  return { ensure: gate.ensure, showRefused, element, host, port };
}

interface MicExplainerSheetProps {
  open: boolean;
  host: MicHost;
  onContinue: () => void;
}

function MicExplainerSheet({ open, host, onContinue }: MicExplainerSheetProps) {
  // Unmounted while closed, because MicPrompt takes the focus on mount and gives it back on
  // unmount.
  if (!open) return null;
  // Ends the sentence below: on Android "телефон спросит разрешение на микрофон", on an iPhone
  // just "iPhone спросит разрешение".
  const permission = host === "android" ? "разрешение на микрофон" : "разрешение";
  return (
    <MicPrompt
      art={<MicArt icon="onboarding-mic-permission" />}
      title="Sanvel нужен микрофон"
      text={`Чтобы разобрать вашу речь. Запись идёт, только пока вы говорите. Сейчас ${MIC_ASKERS[host]} спросит ${permission}.`}
      action="Продолжить"
      onContinue={onContinue}
    />
  );
}

interface MicRefusedSheetProps {
  open: boolean;
  host: MicHost;
  onClose: () => void;
  onOpenSettings?: () => void;
  onSkip?: () => void;
  skipLabel?: string;
}

function MicRefusedSheet(props: MicRefusedSheetProps) {
  // A `skipLabel` passed down as undefined still gets the default text.
  const {
    open,
    host,
    onClose,
    onOpenSettings,
    onSkip,
    skipLabel = "Продолжить без записи",
  } = props;
  // Where the host can't open its settings, the main button only closes the sheet, and its label
  // changes to match.
  const footer = (
    <div className="sv-run-sheet__actions">
      <Button full size="lg" onClick={onOpenSettings ?? onClose}>
        {onOpenSettings ? "Открыть Настройки" : "Понятно"}
      </Button>
      {onSkip && (
        <Button full variant="ghost" onClick={onSkip}>
          {skipLabel}
        </Button>
      )}
    </div>
  );
  return (
    <Sheet open={open} title="Микрофон выключен" footer={footer} onClose={onClose}>
      <div className="sv-mic-prompt__art">
        <MicArt icon="onboarding-mic-denied" />
      </div>
      <p className="sv-lead">{micSettingsHint(host, "попробуйте ещё раз")}</p>
    </Sheet>
  );
}

export function MicArt({ icon }: { icon: "onboarding-mic-permission" | "onboarding-mic-denied" }) {
  // The hook stands first in this line and the next: behind a condition it would be skipped on
  // some renders, which breaks React's order of hooks.
  const hasIcons = useBrandIcons() || isFirstRunPolish();
  const isRedrawn = useBrandArt() && icon in BRAND_ICONS_V2;
  // With icons switched on, a withheld icon still shows if its redrawn version is in use.
  // Otherwise the plain picture of the same size takes its place, so the layout doesn't move.
  return hasIcons && (isRedrawn || !isWithheldBrandIcon(icon)) ? (
    <BrandIcon id={icon} size={144} />
  ) : (
    <img src="/empty/mic.webp" alt="" width={144} height={144} />
  );
}
