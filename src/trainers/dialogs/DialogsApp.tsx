/*
 * Hosts the screen of the talks: it makes one session for as long as it is mounted and draws the
 * view which that session's store names. Data comes down from the store through `View`, and what
 * the person does goes back as calls of session methods, which change the store and so the view.
 * The way back is shared with the host through a ref, and the token reaches the session through
 * another ref.
 */
import { type RefObject, Suspense, useEffect, useLayoutEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { appSurface } from "../../ui/sheet/scroll-lock";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { useDialogsAvailability } from "../../ui/switches/dialogs";
import { DIALOGS_COPY } from "./dialogs-copy";
import { createDialogsSession, type DialogsSession } from "./dialogs-session";
import { AdultGateView } from "./list/AdultGateView";
import { DialogIntro } from "./list/DialogIntro";
import { DialogsList } from "./list/DialogsList";
import { useDialogScenarioLevelGate } from "./model/scenarios";
import { HookCardSheet } from "./pieces";
import { DialogResult } from "./result/DialogResult";
import { DialogRunScreen } from "./run/DialogRunScreen";

const hybridScreens = preloadableImport(() => import("./hybrid-screens"));
/**
 * Both late components come from the one import above, so loading either brings the module for the
 * other too.
 */
const DialogHybridResult = createLateComponent(hybridScreens, (it) => it.DialogHybridResult);
const DialogNextStep = createLateComponent(hybridScreens, (it) => it.DialogNextStep);

interface DialogsAppProps {
  accessToken: string;
  /** The host has no way back here, and neither has the header. */
  showInlineBack: boolean;
  /** The root asks here first: true when there was something to go back from. */
  backHandlerRef: RefObject<(() => boolean) | null>;
  onBack: () => void;
}

/** Role-play: a character who gets tense or trusting talks back. */
export function DialogsApp(props: DialogsAppProps) {
  const { accessToken, backHandlerRef, onBack } = props;
  const session = useDialogsSession(accessToken);
  const { hookCard } = useStore(session);

  // Lends the host the session's own way back. The cleanup empties the ref, so the host can't call
  // into a session whose screen is gone.
  useEffect(() => {
    backHandlerRef.current = session.goBack;
    return () => {
      backHandlerRef.current = null;
    };
  }, [backHandlerRef, session]);

  // `onBack` stands after the spread on purpose, as it replaces the host's own: the session goes
  // back first, and the host is asked only when `goBack` returns false, with no card open and the
  // list in view.
  return (
    <Suspense fallback={<ScreenSkeleton label={DIALOGS_COPY.home.loading} />}>
      <View {...props} session={session} onBack={() => session.goBack() || onBack()} />
      {hookCard && <HookCardSheet card={hookCard} onClose={session.closeHook} />}
    </Suspense>
  );
}

/** It outlives a renewed token. */
function useDialogsSession(accessToken: string): DialogsSession {
  const token = useRef(accessToken);
  // Has no dependency list, so it runs after every commit. Layout effects come before passive
  // ones, so when the token changes, the catalog effect below already reads the new one.
  useLayoutEffect(() => {
    token.current = accessToken;
  });
  // The initializer runs once for the mounted screen. The session gets a getter instead of the
  // token itself, so later calls read what the ref holds by then.
  const [session] = useState(() => createDialogsSession(() => token.current));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list follows the token
  useEffect(() => void session.loadCatalog(), [session, accessToken]);
  return session;
}

interface ViewProps extends Pick<DialogsAppProps, "accessToken" | "showInlineBack" | "onBack"> {
  session: DialogsSession;
}

function View({ accessToken: token, showInlineBack, onBack, session }: ViewProps) {
  const state = useStore(session);
  const { hybrid } = useDialogsAvailability();
  // Asked for here and handed to the list and to the next step, so that both judge scenarios by
  // the same gate.
  const levelGate = useDialogScenarioLevelGate(token);
  const { view, catalog, memory, busy, relationsAdult } = state;
  const back = { showInlineBack, onBack };
  // A talk stands at its end, and sees to that itself.
  useLayoutEffect(() => {
    // Depends on the name alone: going from one view to another scrolls up, while a change inside
    // a view, such as an error in the intro, leaves the page where it is.
    if (view.name !== "run") appSurface()?.scrollTo(0, 0);
  }, [view.name]);

  switch (view.name) {
    case "home":
      return (
        <DialogsList
          {...back}
          state={state.catalogState}
          catalog={catalog}
          relationsAdult={relationsAdult}
          isHybrid={hybrid}
          levelGate={levelGate}
          onRetry={session.retryCatalog}
          onOpenScenario={session.openScenario}
          onOpenAdultGate={session.openAdultGate}
        />
      );
    case "adult":
      return <AdultGateView {...back} onConfirm={session.confirmAdult} />;
    case "intro":
      return (
        <DialogIntro
          {...back}
          scenario={view.scenario}
          busy={busy}
          declined={view.declined}
          error={view.error}
          hybrid={hybrid}
          onStart={() => void session.start()}
        />
      );
    // The key mounts a new screen for another run, so nothing typed or played in the old one is
    // carried over. A newer state of the same run keeps the screen.
    case "run":
      return (
        <DialogRunScreen
          key={view.run.runId}
          {...back}
          token={token}
          run={view.run}
          hooks={state.hooks}
          onRun={session.takeRun}
          onAnalysis={session.openResult}
          onOpenHook={session.openHook}
          hybrid={
            hybrid
              ? {
                  memory,
                  onMemory: session.takeMemory,
                  // Starting from the run view works because that view still carries its scenario.
                  onRestart: () => void session.start(),
                }
              : undefined
          }
        />
      );
    case "result": {
      const result = {
        ...back,
        token,
        run: view.run,
        busy,
        onReplay: (nodeId: string) => void session.replay(nodeId),
      };
      // Both results share the same props and key. In the hybrid one, feedback is merged into the
      // memory and goes through `takeMemory`, which stores it under this run.
      return hybrid ? (
        <DialogHybridResult
          key={view.run.runId}
          {...result}
          memory={memory}
          onNext={session.openNext}
          onFeedback={(feedback) => session.takeMemory(view.run.runId, { ...memory, feedback })}
        />
      ) : (
        <DialogResult key={view.run.runId} {...result} onAgain={() => void session.start()} />
      );
    }
    // Putting it off and asking for the list both lead home, which also loads the catalog anew.
    case "next":
      return (
        <DialogNextStep
          {...back}
          catalog={catalog}
          trainer={view.trainer}
          scenario={view.scenario}
          score={view.score}
          early={view.early}
          relationsAdult={relationsAdult}
          levelGate={levelGate}
          onTomorrow={session.goHome}
          onOpenScenario={session.openScenario}
          onList={session.goHome}
        />
      );
  }
}
