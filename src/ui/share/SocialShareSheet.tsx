/*
 * Shows a preview of the card for one item and offers to send it, send or copy its link, open
 * Telegram or save the picture. The chosen format decides the picture's address, and the picture's
 * stage decides what is drawn and which buttons work. The link runs separately from the picture,
 * so it can be shared while the card is loading or has failed. Each way out ends in one status
 * line, and successful sharing is also passed on to the owner of the sheet.
 */
import { useEffect, useState } from "react";
import { isAndroidShell, runsInNativeShell } from "../../core/host/kind";
import { outsideLinkAllowed } from "../../core/outside-links";
import { classNames } from "../class-names";
import { Button } from "../kit/Button";
import { Sheet } from "../sheet/Sheet";
import { copyText, openTelegramShare, shareCard, telegramShareUrl } from "./share-channels";
import { SHARE_COPY } from "./share-copy";
import { durationOf, type ShareItem } from "./share-item";
import { type CardFormat, createShareLink, fallbackShareUrl, shareCardUrls } from "./share-links";
import { useCardPicture } from "./use-card-picture";
import "../patterns/Field.css";
import "../patterns/Segments.css";
import "../skeleton/Skeleton.css";
import "./SocialShareSheet.css";

interface SocialShareSheetProps {
  item: ShareItem;
  onClose: () => void;
  /** The card or its link has gone somewhere. */
  onShared?: () => void;
  /** Kept for stories of the messenger, which the sheet doesn't offer. */
  storyShare?: boolean;
}

const FORMATS: CardFormat[] = ["story", "card"];

/** A card to show friends, with every way to send it. */
export function SocialShareSheet({ item, onClose, onShared }: SocialShareSheetProps) {
  const isInApp = runsInNativeShell();
  const from = isInApp ? "app" : undefined;
  // The first format only; afterwards the person's choice holds. A new choice changes the address
  // below, and with it the picture.
  const [format, setFormat] = useState<CardFormat>(isInApp ? "story" : "card");
  const { imageUrl } = shareCardUrls(item, { from, format });
  // giveUp is for a picture that has arrived but that the img element can't show, loadAgain for
  // the retry button.
  const [picture, loadAgain, giveUp] = useCardPicture(imageUrl, item.kind, format);
  const link = useShareLink(item, from);
  const [isSending, setSending] = useState(false);
  const [status, setStatus] = useState(SHARE_COPY.statusIdle);

  // Undefined in the other stages, which disables sending the card and downloading it.
  const file = picture.stage === "ready" ? picture.file : undefined;
  // Asked again at each render, since the link changes from long to short while the sheet is open.
  const offersTelegram = outsideLinkAllowed(telegramShareUrl(link));

  // onShared may run several times for one sheet, once for each success; the owner has to bear
  // that.
  function report(text: string, isShared = false) {
    setStatus(text);
    if (isShared) onShared?.();
  }

  // Without a card only the link goes out. While the answer is awaited, the buttons for sending,
  // copying and downloading are disabled, so two ways can't overlap. Where Telegram isn't offered,
  // the texts come from a set of their own. Of the outcomes only "shared" reaches onShared.
  async function send(card?: File) {
    setSending(true);
    const outcome = await shareCard(link, card);
    setSending(false);
    const texts = offersTelegram ? SHARE_COPY.sent : SHARE_COPY.sentWithoutTelegram;
    report(texts[outcome], outcome === "shared");
  }

  // Opening Telegram already counts as shared: whether a message was sent there isn't known here.
  function sendToTelegram() {
    const isOpen = openTelegramShare(link);
    report(isOpen ? SHARE_COPY.telegramOpened : SHARE_COPY.telegramFailed, isOpen);
  }

  async function copy() {
    const isCopied = await copyText(link);
    report(isCopied ? SHARE_COPY.copied : SHARE_COPY.copyFailed, isCopied);
  }

  // Saving the picture only changes the status line. It doesn't call onShared, as the card hasn't
  // gone to anybody yet.
  function download() {
    // The button is disabled without a file, but the check also tells TypeScript that src and file
    // exist.
    if (picture.stage !== "ready") return;
    // The link element is never put into the document; it only carries the address and the file
    // name for one click.
    const anchor = document.createElement("a");
    anchor.href = picture.src;
    anchor.download = picture.file.name;
    anchor.click();
    report(SHARE_COPY.downloaded);
  }

  // The preview has two faces: the image when ready, otherwise the placeholder, which shimmers
  // while loading and stands still after a failure. The retry button appears only after a failure.
  return (
    <Sheet open title={SHARE_COPY.title} onClose={onClose} className="sv-share">
      <fieldset className="sv-segments" aria-label={SHARE_COPY.formatsLabel}>
        {FORMATS.map((choice) => (
          <button
            key={choice}
            type="button"
            aria-pressed={choice === format}
            onClick={() => setFormat(choice)}
          >
            {SHARE_COPY.formats[choice]}
          </button>
        ))}
      </fieldset>

      <figure className={`sv-share__preview is-${picture.stage} sv-share__preview--${format}`}>
        {picture.stage === "ready" ? (
          <img src={picture.src} alt={SHARE_COPY.cardAlt(item.title)} onError={giveUp} />
        ) : (
          <Placeholder item={item} isLoading={picture.stage === "loading"} />
        )}
        <figcaption>{captionOf(picture.stage === "ready", isInApp)}</figcaption>
      </figure>
      {item.kind === "result" && <p className="sv-share__privacy">{privacyOf(item)}</p>}

      {picture.stage === "failed" && (
        <Button variant="secondary" full onClick={loadAgain}>
          {SHARE_COPY.retry}
        </Button>
      )}
      <Button size="lg" full disabled={!file} loading={isSending} onClick={() => send(file)}>
        {SHARE_COPY.sendCard}
      </Button>
      <div className="sv-share__ways">
        {offersTelegram && (
          <Button variant="secondary" disabled={isSending} onClick={sendToTelegram}>
            {SHARE_COPY.telegram}
          </Button>
        )}
        <Button variant="secondary" disabled={isSending} onClick={() => send()}>
          {SHARE_COPY.sendLink}
        </Button>
        <Button variant="secondary" disabled={isSending} onClick={copy}>
          {SHARE_COPY.copyLink}
        </Button>
        {!isAndroidShell() && (
          <Button variant="secondary" disabled={isSending || !file} onClick={download}>
            {SHARE_COPY.download}
          </Button>
        )}
      </div>
      <p className="sv-share__status" role="status">
        {status}
      </p>
      <label className="sv-field">
        <span className="sv-field-label">{SHARE_COPY.linkLabel}</span>
        <input
          className="sv-input"
          readOnly
          value={link}
          onFocus={({ currentTarget }) => currentTarget.select()}
        />
      </label>
    </Sheet>
  );
}

/** The long link at once, the short one as soon as the server has made it. */
function useShareLink(item: ShareItem, from?: "app"): string {
  // The function form builds the long link once, at the first render, so there is something to
  // copy before the server answers.
  const [link, setLink] = useState(() => fallbackShareUrl({ item }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a sheet shares one item from first to last
  useEffect(() => {
    // An answer that comes after the sheet has closed is dropped.
    let isOpen = true;
    void createShareLink({ item, from }).then((shortLink) => {
      if (isOpen) setLink(shortLink);
    });
    return () => {
      isOpen = false;
    };
  }, []);
  return link;
}

/**
 * Stands in for the picture with the item's title and, if there is one, its duration: 58 seconds
 * of practice are shown as such, while an item without a duration gets no third line.
 */
function Placeholder({ item, isLoading }: { item: ShareItem; isLoading: boolean }) {
  const duration = durationOf(item);
  return (
    <div
      className={classNames("sv-share__placeholder", isLoading && "sv-skel")}
      aria-busy={isLoading}
    >
      <strong>{item.title}</strong>
      <span>{isLoading ? SHARE_COPY.pending : SHARE_COPY.missing}</span>
      {duration && <span>{SHARE_COPY.practised(duration)}</span>}
    </div>
  );
}

function captionOf(hasPicture: boolean, isInApp: boolean): string {
  // A missing picture comes first: its caption is the same in the app and in the browser.
  if (!hasPicture) return SHARE_COPY.captionWithoutCard;
  return isInApp ? SHARE_COPY.captionInApp : SHARE_COPY.caption;
}

function privacyOf(item: ShareItem): string {
  // Checked before the duration, so a course gets its own text even if it has one. Another result
  // with 58 seconds gets the text that mentions time, one without a duration the general text.
  if (item.id === "course") return SHARE_COPY.privacyCourse;
  return durationOf(item) ? SHARE_COPY.privacyTimed : SHARE_COPY.privacy;
}
