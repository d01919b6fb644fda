/*
 * Shows a sheet for somebody who has reached the daily limit, with a picture, a text and two
 * buttons. The parent decides when it is open and what closing and support do; the sheet itself
 * remembers just which picture to show.
 */
import { useState } from "react";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import "./DailyCapSheet.css";

export const DAILY_CAP_COPY = {
  title: "Вы сегодня в ударе!",
  text: "Это лишь наша проверка, что вы человек. Попробуйте подождать до завтра — или напишите в поддержку, и мы всё разберём.",
  close: "Понятно",
  support: "Написать в поддержку",
} as const;

const ART = "/empty/daily-cap.webp";
/**
 * Takes the place of the first picture when that fails to load. If this one fails too, the state
 * is set to the value it already has, so the attempts end there.
 */
const SPARE_ART = "/states/comeback.webp";

interface DailyCapSheetProps {
  open: boolean;
  /**
   * Called both by the sheet itself and by the first button, so the parent can't tell the two
   * apart.
   */
  onClose: () => void;
  onSupport: () => void;
}

/** Somebody had more analyses today than anybody needs. It may be a machine, so it is asked kindly. */
export function DailyCapSheet({ open, onClose, onSupport }: DailyCapSheetProps) {
  const [art, setArt] = useState(ART);
  return (
    <Sheet open={open} title={DAILY_CAP_COPY.title} onClose={onClose} hideClose>
      <div className="sv-daily-cap">
        <img
          src={art}
          alt=""
          width={132}
          height={132}
          draggable={false}
          onError={() => setArt(SPARE_ART)}
        />
        <p className="sv-lead">
          <BoundText text={DAILY_CAP_COPY.text} />
        </p>
        <Button full size="lg" onClick={onClose}>
          {DAILY_CAP_COPY.close}
        </Button>
        <Button full size="lg" variant="secondary" onClick={onSupport}>
          {DAILY_CAP_COPY.support}
        </Button>
      </div>
    </Sheet>
  );
}
