/*
 * Draws the question list as an accordion whose content depends on the host. SupportFaq passes
 * host facts through filterFaqEntries on each render and holds the one open id, while each
 * SupportFaqItem is controlled from above and reports taps through onToggle. FaqArt picks the
 * picture, and the item's ref reaches through it so that a tap can replay the icon. An action's
 * href goes up to the caller through onOpenHref and is not followed here.
 */
import { type Ref, useRef, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { getHost } from "../../../core/host/host";
import { getHostKind } from "../../../core/host/kind";
import { useNotifyPrivacy } from "../../../core/host/shell-switches";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { BrandIcon, replayBrandIcon } from "../../../ui/brand/BrandIcon";
import { isWithheldBrandIcon } from "../../../ui/brand/icons";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { useBrandIcons } from "../../../ui/switches/switches";
import { type FaqEntry, filterFaqEntries, SUPPORT_FAQ } from "./faq";
import { SupportHomeScreenWidget } from "./SupportHomeScreenWidget";
import "../../../ui/kit/Row.css";

export function SupportFaq({ onOpenHref }: { onOpenHref: (href: string) => void }) {
  // One id for the whole list means that opening "review" closes "trainers" by itself. Tapping the
  // open row sets null, which leaves every row closed.
  const [openId, setOpenId] = useState<string | null>(null);
  const entries = filterFaqEntries(SUPPORT_FAQ, {
    platformKind: getHostKind(),
    hasHomeScreen: getHost().homeScreen !== undefined,
    notifyPrivacy: useNotifyPrivacy(),
  });
  return (
    <div className="sv-rows sv-faq">
      {entries.map((entry) => (
        <SupportFaqItem
          key={entry.id}
          entry={entry}
          isOpen={entry.id === openId}
          onToggle={() => setOpenId(entry.id === openId ? null : entry.id)}
          onOpenHref={onOpenHref}
        />
      ))}
    </div>
  );
}

interface SupportFaqItemProps {
  entry: FaqEntry;
  isOpen: boolean;
  onToggle: () => void;
  onOpenHref: (href: string) => void;
}

function SupportFaqItem({ entry, isOpen, onToggle, onOpenHref }: SupportFaqItemProps) {
  const art = useRef<HTMLSpanElement>(null);
  const answerId = `support-faq-${entry.id}`;
  const { action } = entry;

  function toggle() {
    hapticSelection();
    // isOpen still holds the value from before the tap, so the icon replays on opening and not on
    // closing. The ref is null when FaqArt drew a plain icon or a still picture.
    if (!isOpen) replayBrandIcon(art.current);
    onToggle();
  }

  // The answer is mounted only while open, so aria-controls is dropped when closed rather than
  // point to an id that isn't in the page. Paragraphs are keyed by their own text, so two within
  // one answer must differ.
  return (
    <>
      <button
        type="button"
        className="sv-row"
        aria-expanded={isOpen}
        aria-controls={isOpen ? answerId : undefined}
        onClick={toggle}
      >
        <FaqArt entry={entry} ref={art} />
        <span className="sv-row-text">
          <b>
            <BoundText text={entry.question} />
          </b>
        </span>
        <Chevron to="down" />
      </button>
      {isOpen && (
        <section id={answerId} className="sv-faq__answer" aria-label={entry.question}>
          {entry.answer.map((paragraph) => (
            <p key={paragraph}>{paragraph}</p>
          ))}
          {entry.widget === "home-screen" && <SupportHomeScreenWidget />}
          {action && (
            <Button variant="secondary" full onClick={() => onOpenHref(action.href)}>
              {action.label}
            </Button>
          )}
        </section>
      )}
    </>
  );
}

function FaqArt({ entry: { art, icon }, ref }: { entry: FaqEntry; ref: Ref<HTMLSpanElement> }) {
  // The hook stands first in the condition so that it runs on every render. Only brand art can be
  // withheld: with the switch on, an entry with a still picture always counts as having art.
  const hasArt = useBrandIcons() && !("brand" in art && isWithheldBrandIcon(art.brand));
  if (!hasArt) {
    return (
      <span className="sv-row-icon">
        <Icon name={icon} size={18} />
      </span>
    );
  }
  return (
    <span className="sv-row-icon sv-faq__art">
      {"brand" in art ? (
        <BrandIcon ref={ref} id={art.brand} size={40} play="none" loading="lazy" />
      ) : (
        <img src={resolveArtFallback(art.still)} alt="" loading="lazy" decoding="async" />
      )}
    </span>
  );
}
