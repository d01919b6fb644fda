/*
 * Shows quota panels of the blocked and hard_cap kinds, one of them with wait and explore
 * handlers, and a daily cap sheet behind a button. Only the sheet has state, kept in its own small
 * component so that the section's content can stay a constant.
 */
import { useState } from "react";
import { DailyCapSheet } from "../../../trainers/framework/DailyCapSheet";
import { QuotaGatePanel } from "../../../trainers/framework/QuotaGatePanel";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";

const ignore = () => {};

function DailyCap() {
  const [isOpen, setOpen] = useState(false);
  // Closing and asking for support share this handler, so here both just hide the sheet.
  const close = () => setOpen(false);
  return (
    <>
      <Button variant="secondary" onClick={() => setOpen(true)}>
        Слишком много разборов за день
      </Button>
      <DailyCapSheet open={isOpen} onClose={close} onSupport={close} />
    </>
  );
}

export default {
  group: "Тренажёры",
  title: "Лимиты",
  content: (
    <>
      <QuotaGatePanel quotaKey="spin" kind="blocked" />
      <QuotaGatePanel quotaKey="impromptu" kind="hard_cap" />
      <QuotaGatePanel quotaKey="tongue" kind="blocked" onWait={ignore} onExplore={ignore} />
      <QuotaGatePanel quotaKey="retell" kind="hard_cap" />
      <DailyCap />
    </>
  ),
} satisfies KitSection;
