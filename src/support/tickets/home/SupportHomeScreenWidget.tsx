/*
 * Offers to put the app on the home screen and shows what came of it. The host's check and its
 * added event feed local state, which homeScreenWidgetState turns into one state for both the text
 * and the button.
 */
import { useEffect, useState } from "react";
import { getHost } from "../../../core/host/host";
import { getHostKind } from "../../../core/host/kind";
import { Button } from "../../../ui/kit/Button";
import {
  HOME_SCREEN_WIDGET_COPY,
  type HomeScreenStatus,
  homeScreenWidgetLines,
  homeScreenWidgetState,
} from "./home-screen-widget";

export function SupportHomeScreenWidget() {
  const [{ homeScreen, deviceHint }] = useState(getHost);
  const [status, setStatus] = useState<HomeScreenStatus>("checking");
  const [justAdded, setJustAdded] = useState(false);
  const [isAdding, setAdding] = useState(false);

  useEffect(() => {
    // A failed check counts as "unsupported", so the widget can't hang in "checking".
    void homeScreen?.check().then(setStatus, () => setStatus("unsupported"));
    // The returned value is the effect's cleanup and ends the subscription on unmount.
    return homeScreen?.onAdded(() => setJustAdded(true));
  }, [homeScreen]);

  async function add() {
    setAdding(true);
    // A rejection becomes "unavailable", so setAdding(false) still runs. Any other outcome leaves
    // the shown state unchanged.
    const outcome = await homeScreen?.add().catch(() => "unavailable");
    setAdding(false);
    if (outcome === "accepted") setJustAdded(true);
    if (outcome === "unavailable") setStatus("unsupported");
  }

  const state = homeScreenWidgetState({
    available: homeScreen !== undefined,
    platformKind: getHostKind(),
    deviceHint,
    status,
    justAdded,
  });
  if (state === "hidden") return null;
  return (
    <>
      <div className="sv-faq__lines" aria-live="polite">
        {homeScreenWidgetLines(state, deviceHint).map((line) => (
          <p key={line}>{state === "done" ? <strong>{line}</strong> : line}</p>
        ))}
      </div>
      {state === "button" && (
        <Button full loading={isAdding} onClick={add}>
          {HOME_SCREEN_WIDGET_COPY.button}
        </Button>
      )}
    </>
  );
}
