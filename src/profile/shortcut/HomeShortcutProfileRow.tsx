/*
 * Offers to put the app on the home screen, as a row in either profile layout. The hook supplies
 * the status and the action, and the row appears only in Telegram while the status is "missed" or
 * "unknown", so it stays hidden until the check has answered and goes away once the shortcut is
 * added.
 */
import { useEffect } from "react";
import { getHostKind } from "../../core/host/kind";
import { track } from "../../core/telemetry/queue";
import { Button } from "../../ui/kit/Button";
import { Row } from "../../ui/kit/Row";
import { ProfileRow } from "../v3/rows/ProfileRows";
import { showProfileShortcutRow, useHomeShortcut } from "./use-home-shortcut";

const HOME_SHORTCUT_COPY = {
  rowTitle: "Добавить на экран домой",
  rowSub: "Ярлык Sanvel рядом с другими приложениями",
  add: "Добавить",
};

export function HomeShortcutProfileRow({ variant }: { variant: "v3" | "classic" }) {
  const { status, add } = useHomeShortcut(true);
  const isShown = showProfileShortcutRow({ telegram: getHostKind() === "telegram", status });
  // Counts a view each time the row becomes visible, not on each render. It stands before the
  // early return because hooks must run in the same order every time.
  useEffect(() => {
    if (isShown) track("home_shortcut_view", { place: "profile" });
  }, [isShown]);
  if (!isShown) return null;

  const row = {
    rowId: "home-shortcut",
    title: HOME_SHORTCUT_COPY.rowTitle,
    subtitle: HOME_SHORTCUT_COPY.rowSub,
  };
  const addHere = () => add("profile");
  if (variant === "v3") return <ProfileRow {...row} icon="home" onClick={addHere} />;
  return (
    <div className="sv-rows">
      <Row
        {...row}
        trailing={
          <Button variant="ghost" size="sm" onClick={addHere}>
            {HOME_SHORTCUT_COPY.add}
          </Button>
        }
      />
    </div>
  );
}
