/*
 * Shows the progress card in a sheet and sends it. Each render builds the card's texts from the
 * input, and useCardPicture turns them into a PNG in the background. Until that is ready, or if it
 * fails, the bare figures take its place. Sending works at each stage: shareProgressCard gets the
 * file if there is one, and its outcome picks the status line.
 */
import { useEffect, useState } from "react";
import { track } from "../../core/telemetry/queue";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { CARD_HEIGHT, CARD_WIDTH, renderProgressCardPng } from "./draw-progress-card";
import {
  buildProgressCard,
  type ProgressCard,
  type ProgressShareInput,
  progressCaption,
  progressLink,
} from "./progress-card";
import { type ProgressShareOutcome, shareProgressCard } from "./share-progress-card";
import "../../ui/skeleton/Skeleton.css";
import "./ProgressShareSheet.css";

/**
 * The Record type makes the compiler ask for a text whenever an outcome is added.
 */
const OUTCOMES: Readonly<Record<ProgressShareOutcome, string>> = {
  shared: "Отправлено",
  link: "Открыли Telegram. Картинку можно сохранить долгим нажатием.",
  copied: "Ссылка скопирована. Картинку можно сохранить долгим нажатием.",
  cancelled: "Отправка отменена",
  failed: "Не получилось отправить. Попробуйте ещё раз.",
};

/** Draws the progress on a card and shares it. */
export function ProgressShareSheet({
  input,
  onClose,
}: {
  input: ProgressShareInput;
  onClose: () => void;
}) {
  const card = buildProgressCard(input);
  const picture = useCardPicture(card);
  const [isSending, setSending] = useState(false);
  const [status, setStatus] = useState(
    "Если картинку отправить нельзя, отправим ссылку на Sanvel.",
  );
  useEffect(() => track("share_open", { kind: "progress" }), []);

  async function send() {
    // Disables the button while a share is under way, so a second press can't start another.
    setSending(true);
    const outcome = await shareProgressCard({
      file: picture.stage === "ready" ? picture.file : undefined,
      caption: progressCaption(card),
      url: progressLink(input.trainer),
    });
    setSending(false);
    setStatus(OUTCOMES[outcome]);
    // An opened link and a copied text count as sent, too. A cancelled or failed try doesn't.
    if (outcome !== "cancelled" && outcome !== "failed") {
      track("share_sent", { kind: "progress" });
    }
  }

  return (
    <Sheet open title="Поделиться прогрессом" onClose={onClose} className="sv-progress-share">
      <figure>
        {picture.stage === "ready" ? (
          <img
            src={picture.src}
            alt={`Карточка прогресса: было ${card.before}, стало ${card.after}`}
            width={CARD_WIDTH}
            height={CARD_HEIGHT}
          />
        ) : (
          <div
            className={classNames(
              "sv-progress-share__pending",
              picture.stage === "drawing" && "sv-skel",
            )}
            role="status"
          >
            <b>
              {card.before} → {card.after}
            </b>
            {picture.stage === "drawing" ? "Рисуем карточку…" : "Картинку нарисовать не получилось"}
          </div>
        )}
        <figcaption>На карточке только баллы — без текста вашей речи.</figcaption>
      </figure>
      <Button size="lg" full disabled={isSending} onClick={send}>
        Отправить
      </Button>
      <Button variant="ghost" full onClick={onClose}>
        Закрыть
      </Button>
      <p className="sv-small" role="status">
        {status}
      </p>
    </Sheet>
  );
}

/**
 * Only the ready stage has src and file, so the stage must be checked before either is used.
 */
type CardPicture =
  { stage: "drawing" } | { stage: "ready"; src: string; file: File } | { stage: "failed" };

function useCardPicture(card: ProgressCard): CardPicture {
  // As a text, since every render builds the same card anew.
  const wanted = JSON.stringify(card);
  // The picture is kept together with the text of its card, so one drawn for an earlier card can
  // be recognised.
  const [drawn, setDrawn] = useState<{ card: string; picture: CardPicture }>();

  useEffect(() => {
    // Each run of the effect has its own isWanted and src, and its cleanup touches just these.
    let isWanted = true;
    let src = "";
    async function draw(): Promise<CardPicture> {
      try {
        const png = await renderProgressCardPng(JSON.parse(wanted));
        const file = new File([png], "sanvel-progress.png", { type: "image/png" });
        // After the cleanup no URL may be made, since nothing would revoke it.
        if (isWanted) src = URL.createObjectURL(file);
        return { stage: "ready", src, file };
      } catch {
        return { stage: "failed" };
      }
    }
    void draw().then((picture) => {
      // A drawing that finishes late, for an earlier card or after closing, is dropped.
      if (isWanted) setDrawn({ card: wanted, picture });
    });
    // Runs when the card changes and when the sheet goes away. An object URL holds its file in
    // memory until it is revoked.
    return () => {
      isWanted = false;
      URL.revokeObjectURL(src);
    };
  }, [wanted]);

  // For a changed card this says "drawing" at once, in the same render, instead of showing the old
  // picture until the new one is done.
  return drawn?.card === wanted ? drawn.picture : { stage: "drawing" };
}
