/*
 * Shows the heads a trainer screen can have, from the full practice head to the small time rings,
 * all with fixed props. The access token is null throughout, and the handlers that are given do
 * nothing.
 */
import { MiniRing } from "../../../trainers/framework/head/MiniRing";
import { PracticeScreenHead } from "../../../trainers/framework/head/PracticeScreenHead";
import { TrainerHero } from "../../../trainers/framework/head/TrainerHero";
import { TrainerMiniShell } from "../../../trainers/framework/head/TrainerMiniShell";
import { trainerArtUrl } from "../../../ui/trainer-names";
import type { KitSection } from "../kit-section";

const ignore = () => {};

/**
 * Variants stand next to each other, so a change to a component should be checked against both.
 * One practice head has back and history handlers and a chip with daily false, the other a meta
 * line and a chip with daily true. The hero appears in a box 232 pixels wide, then with null for
 * title and mascot. The last ring has a total of 0, where a bare remaining / total would give NaN.
 */
export default {
  group: "Тренажёры",
  title: "Шапка тренажёра",
  content: (
    <>
      <PracticeScreenHead
        modeId="diagnosis"
        accessToken={null}
        showInlineBack
        onBack={ignore}
        onHistory={ignore}
        quotaChip={{ key: "diagnosis", unlimited: false, out: true, daily: false, left: 0 }}
      />
      <PracticeScreenHead
        modeId="trainer"
        accessToken={null}
        meta="Сегодня уже 2 темы"
        quotaChip={{ key: "spin", unlimited: false, out: true, daily: true, left: 0 }}
      />
      <div style={{ width: 232 }}>
        <TrainerHero
          trainer="diagnosis"
          title="Самопрезентация"
          mascot={trainerArtUrl("diagnosis")}
        />
      </div>
      <TrainerHero trainer="speech" title={null} mascot={null} />
      <TrainerMiniShell
        trainer="erudition"
        title="Словарный запас"
        description="Синонимы на букву и небылица из обрывков"
        accessToken={null}
        quota={{ label: "Сколько угодно раундов", unlimited: true }}
        showInlineBack
        onHistory={ignore}
        historyDisabled
      />
      <TrainerMiniShell trainer="voice_warmup" title="Голос и дыхание" accessToken={null} />
      <div className="kit-line">
        <MiniRing remaining={24.2} total={30} label="читайте" ariaLabel="Осталось читать" />
        <MiniRing remaining={4.2} total={10} label="запись" ariaLabel="Запись" tone="record" />
        <MiniRing remaining={0} total={0} label="сек" ariaLabel="Время вышло" />
      </div>
    </>
  ),
} satisfies KitSection;
