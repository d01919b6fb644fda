import { memo, useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { currentSession } from "../../core/session/scope";
import { lateScreen } from "../../ui/lazy/late-screen";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import type { HubBasics } from "./hub-props";
import "./PracticeHubScreen.css";

export interface PracticeHubScreenProps extends HubBasics {
  /** Above 0: a link has asked for this run of the person's own practice. */
  myPracticeOpenRequest?: number;
  myPracticeRunId?: string | null;
  onMyPracticeOpenHandled?: () => void;
  showXp?: boolean;
  practiceV3?: boolean;
  practiceV11?: boolean;
  firstMinuteAvailable?: boolean;
  onOpenCourse: (courseId: string) => void;
  onOpenTrainer: () => void;
  onOpenSituation: () => void;
  onOpenSpeech: () => void;
  onOpenTongueDeck: () => void;
  onOpenSpeechDiagnosis: () => void;
}

export const PracticeHubFallback = () => (
  <section className="sv-column-wide sv-hub" aria-busy="true">
    <h1 className="sv-hero">Практика</h1>
    <ScreenSkeleton label="Загружаем практику…" shape="practice" title={false} />
  </section>
);

const MyPracticeFallback = () => (
  <section className="sv-screen">
    <ScreenSkeleton label="Загружаем мою практику…" />
  </section>
);

const PracticeHubV2 = lateScreen(() => import("./PracticeHubV2"), "PracticeHubV2", {
  Placeholder: PracticeHubFallback,
});
const PracticeHubV3 = lateScreen(() => import("./PracticeHubV3"), "PracticeHubV3", {
  Placeholder: PracticeHubFallback,
});
const MyPractice = lateScreen(() => import("../own/MyPractice"), "MyPractice", {
  Placeholder: MyPracticeFallback,
});

export const preloadPracticeLayout = (isV3: boolean) =>
  (isV3 ? PracticeHubV3 : PracticeHubV2).preload();

/** The practice tab. It begins anew for another sign-in, but not for a renewed token: a talk may be running. */
export const PracticeHubScreen = (props: PracticeHubScreenProps) => (
  <PracticeHubView key={currentSession()?.epoch} {...useStableCallbacks(props)} />
);

/** The same props, with each function replaced by one that stays and calls the latest. */
function useStableCallbacks<Props extends object>(props: Props): Props {
  type Callback = (...args: unknown[]) => unknown;
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const [forwarders] = useState<Record<string, Callback>>({});
  const entries = Object.entries(props).map(([name, value]) => {
    if (typeof value !== "function") return [name, value];
    forwarders[name] ??= (...args) => (latest.current as Record<string, Callback>)[name]?.(...args);
    return [name, forwarders[name]];
  });
  return Object.fromEntries(entries);
}

const PracticeHubView = memo(function PracticeHubView({
  myPracticeOpenRequest = 0,
  myPracticeRunId,
  onMyPracticeOpenHandled,
  showXp = false,
  practiceV3 = false,
  practiceV11 = false,
  firstMinuteAvailable,
  onOpenCourse,
  onOpenTrainer,
  onOpenSituation,
  onOpenSpeech,
  onOpenTongueDeck,
  onOpenSpeechDiagnosis,
  ...basics
}: PracticeHubScreenProps) {
  const { accessToken, practiceAllowed = false } = basics;
  /** Null while own practice is closed. */
  const [own, setOwn] = useState<{ runId?: string } | null>(null);
  if (own && !practiceAllowed) setOwn(null);

  useEffect(() => {
    if (myPracticeOpenRequest <= 0 || !practiceAllowed) return;
    setOwn({ runId: myPracticeRunId ?? undefined });
    onMyPracticeOpenHandled?.();
  }, [myPracticeOpenRequest, myPracticeRunId, practiceAllowed, onMyPracticeOpenHandled]);

  const onOpenTrainerMode = useCallback(
    (trainer: BaseTrainerKey) =>
      ({
        tongue: onOpenTongueDeck,
        trainer: onOpenTrainer,
        diagnosis: onOpenSpeechDiagnosis,
        situation: onOpenSituation,
        speech: onOpenSpeech,
      })[trainer](),
    [onOpenTongueDeck, onOpenTrainer, onOpenSpeechDiagnosis, onOpenSituation, onOpenSpeech],
  );

  if (own) {
    return (
      <MyPractice
        key={own.runId ?? "saved"}
        accessToken={accessToken}
        initialRunId={own.runId}
        onOpenCourse={onOpenCourse}
        onClose={() => setOwn(null)}
      />
    );
  }
  const layout = {
    ...basics,
    mentorLabel: "Голосовой разбор",
    firstMinuteEnabled: firstMinuteAvailable,
    onOpenMyPractice: () => setOwn({}),
    onOpenTrainerMode,
    onRecordMinute: onOpenSpeechDiagnosis,
  };
  return practiceV3 ? (
    <PracticeHubV3 {...layout} practiceV11={practiceV11} showXp={showXp} />
  ) : (
    <PracticeHubV2 {...layout} />
  );
});
