/*
 * Shows the end of a teleprompter reading and leads the person through saving the text. It holds
 * no saving state of its own: saved, saveNotice and replaceItems come in as props, and the
 * callbacks report the taps. While the text is unsaved the main button saves and the footer offers
 * a way out; once it is saved the main button finishes. When a list of texts to replace arrives, a
 * sheet opens over the result to choose one.
 */
import { resolveArtFallback } from "../../../ui/art-fallback";
import { EntryActionIcon } from "../../../ui/icons/EntryActionIcon";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import type { SpeechDoneProps } from "./props";
import "../../../ui/patterns/Notice.css";
import "./SpeechDoneV2.css";

/** A text has been read from the teleprompter: how it felt, and whether to keep it. */
export function SpeechDoneV2(props: SpeechDoneProps) {
  // The whole props object is also handed to SaveText and Footer, which pick their own fields from
  // it.
  const { saved, onMore, onShare, shareHint, accessToken = null, stats = null } = props;
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  // Stands in the aside in the separate look and among the frame's children in the unified one.
  const rating = <SelfRating>{props.selfRating}</SelfRating>;
  // Sharing is a row when unified and a link otherwise, so it is offered once. The footer is
  // passed while the text is unsaved or there is a share hint; with neither, it is false and
  // leaves no empty block.
  return (
    <ResultV2
      hue="speech-structure"
      heading="Текст прочитан"
      rows={
        isUnified
          ? [
              {
                slot: "share",
                title: "Поделиться",
                summary: "Карточка выступления",
                onAction: onShare,
              },
            ]
          : undefined
      }
      hero={<StatHero caption="Готово" verdict="Текст прочитан" meta={stats} animate={animate} />}
      aside={!isUnified && rating}
      mainActionContent={<SaveText {...props} />}
      links={[
        { label: "Ещё текст", icon: "more-text", onClick: onMore },
        !isUnified && { label: "Поделиться", onClick: onShare },
      ]}
      footer={(!saved || shareHint) && <Footer {...props} />}
      autoFocus
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="speech" />}
    >
      {isUnified && rating}
      {props.unsavedText}
    </ResultV2>
  );
}

/**
 * Frames the rating control that the parent supplies, which keeps the answer out of this
 * component. The picture is decoration, so its alt is empty, and its fixed size holds the space
 * while it loads.
 */
const SelfRating = ({ children }: { children: SpeechDoneProps["selfRating"] }) => (
  <div className="sv-speech-rating">
    <img
      src={resolveArtFallback("/trainers/speech/result-done.webp")}
      width={64}
      height={64}
      alt=""
      draggable={false}
    />
    <p>Как вам выступление?</p>
    {children}
  </div>
);

/**
 * One notice has two places: under the button, green or red by saved, or inside the sheet while
 * replaceItems holds a list. Null closes the sheet, but an empty list opens it without rows.
 * Closing goes through onCloseReplace, and the sheet stays open until the parent sets replaceItems
 * back to null; the empty default merely spares the parent from passing a handler. Picking a row
 * reports the id of the text to replace.
 */
const SaveText = ({
  saved,
  onSave,
  onDone,
  saveNotice,
  replaceItems,
  onReplace,
  onCloseReplace = () => {},
}: SpeechDoneProps) => (
  <>
    {saved ? (
      <Button full size="lg" onClick={onDone}>
        Готово
      </Button>
    ) : (
      <Button full size="lg" onClick={onSave}>
        <span className="rv2__icon-label">
          <EntryActionIcon name="save" />
          Сохранить текст
        </span>
      </Button>
    )}
    {saveNotice && !replaceItems && (
      <p
        className={`sv-notice sv-speech-notice ${saved ? "is-success" : "is-error"}`}
        role="status"
      >
        {saveNotice}
      </p>
    )}
    <Sheet open={replaceItems !== null} title="Место для текстов занято" onClose={onCloseReplace}>
      {saveNotice && <p className="sv-small">{saveNotice}</p>}
      <div className="sv-rows">
        {replaceItems?.map(({ id, title, situation }) => (
          <Row
            key={id}
            title={`Заменить: ${title}`}
            subtitle={situation}
            onClick={() => onReplace(id)}
          />
        ))}
      </div>
    </Sheet>
  </>
);

/**
 * «Готово» is here just while the text is unsaved, as the way to leave without keeping it; after
 * saving, the main button takes over that action. A saved text with a share hint therefore shows
 * the hint alone.
 */
const Footer = ({ saved, onDone, shareHint }: SpeechDoneProps) => (
  <>
    {!saved && (
      <>
        <p className="rv2__hint">Сохраните текст — он появится в «Прошлых текстах».</p>
        <Button full variant="secondary" onClick={onDone}>
          Готово
        </Button>
      </>
    )}
    {shareHint && (
      <p className="rv2__hint" role="status">
        {shareHint}
      </p>
    )}
  </>
);
