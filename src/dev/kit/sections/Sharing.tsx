/*
 * Opens the share sheet for a trainer result, a course result or an award. A button puts its item
 * into state, and the sheet takes it from there.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import type { ShareItem } from "../../../ui/share/share-item";
import type { KitSection } from "../kit-section";

/**
 * Names are both button text and keys.
 */
const ITEMS: Record<string, ShareItem> = {
  Экспромт: {
    kind: "result",
    id: "trainer",
    topic: "cinema",
    title: "Кино или книга",
    duration: 58,
    score: 74,
  },
  Курс: { kind: "result", id: "course", course: "first-steps", title: "Первые шаги" },
  Награда: { kind: "achievement", id: "streak_7", title: "Семь дней подряд" },
};

function Sharing() {
  // Holds the item itself, so no separate open flag is needed. Closing sets null, which unmounts
  // the sheet, and the next opening starts with a new one.
  const [shared, setShared] = useState<ShareItem | null>(null);
  return (
    <div className="kit-line">
      {Object.entries(ITEMS).map(([name, item]) => (
        <Button key={name} variant="secondary" onClick={() => setShared(item)}>
          {name}
        </Button>
      ))}
      {shared && <SocialShareSheet item={shared} onClose={() => setShared(null)} />}
    </div>
  );
}

export default {
  group: "Поверх экрана",
  title: "Поделиться",
  content: <Sharing />,
} satisfies KitSection;
