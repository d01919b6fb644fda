/*
 * Shows the bottom tabs twice, starting from different tabs, the first with a dot on the profile.
 */
import { useState } from "react";
import type { TabKey } from "../../../core/screen-key";
import { BottomNav } from "../../../ui/nav/BottomNav";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * Each bar keeps its own active tab, so pressing one leaves the other alone; `first` counts at
 * mount only.
 */
function Bar({ first, profileDot }: { first: TabKey; profileDot?: boolean }) {
  const [active, setActive] = useState(first);
  return (
    <Screen height={110}>
      <BottomNav active={active} onSelect={setActive} profileDot={profileDot} />
    </Screen>
  );
}

export default {
  group: "Поверх экрана",
  title: "Вкладки",
  content: (
    <>
      <Bar first="home" profileDot />
      <Bar first="practice_hub" />
    </>
  ),
} satisfies KitSection;
