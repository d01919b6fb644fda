/*
 * Stacks the parts of a result in one column, passing them through a block helper under fixed
 * names. The trainer-round switch changes the order of the lower parts, how the level is placed
 * and whether the action bar is pinned. The one piece of state is whether the details are shown:
 * their toggle stands among the links, while the panel comes last, after the footer, and a shared
 * id ties the two together.
 */
import { useId, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { Chevron } from "../../ui/icons/Chevron";
import { useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { hasFocusFeedback } from "../../voice/feedback/focus";
import { ActionBar, hasAction, PINNED } from "./ActionBar";
import { ActionLink } from "./ActionLink";
import { createBlocks } from "./blocks";
import { FocusBlock } from "./FocusBlock";
import { LevelPlaceContext } from "./level-place";
import { hasMetaLine, MetaLine } from "./MetaLine";
import { isPresent, type ResultFrameProps } from "./props";
import { TomorrowReminderSlot } from "./TomorrowReminderSlot";

/** A column of blocks, with the detailed analysis behind a link. */
export function ClassicLayout(props: ResultFrameProps) {
  const { focus, focusNode, level, listen, details, detailsLabel = "Подробный разбор" } = props;
  const isRoundV11 = useTrainerRoundV11();
  const [showsDetails, setShowsDetails] = useState(false);
  const detailsId = useId();
  // Callers may pass null entries; dropping them first lets the length check below tell whether
  // there is a link to draw.
  const links = (props.links ?? []).filter(isPresent);
  const block = createBlocks();

  // A ready `focusNode` wins over `focus`. Without it the card is drawn when `focus` has feedback,
  // and the listening moment is handed on in the newer round alone.
  const point =
    focusNode ||
    (hasFocusFeedback(focus) && <FocusBlock focus={focus} listen={isRoundV11 ? listen : null} />);
  const actions = hasAction(props) && <ActionBar {...props} isPinned={isRoundV11} hasIcons />;

  function toggleDetails() {
    hapticSelection();
    setShowsDetails(!showsDetails);
  }

  // The details stay mounted and are merely hidden, so `aria-controls` points at an existing
  // element and their content keeps its state between toggles.
  return (
    <>
      {block("hero", props.hero)}
      {block("glance", props.children)}
      {block("main", point)}
      {block("after", props.after)}
      {isRoundV11 && block("level", level)}
      <TomorrowReminderSlot />
      {isRoundV11 ? (
        <>
          {block("aside", props.aside)}
          {block("meta", hasMetaLine(props) && <MetaLine {...props} />)}
          {block("action", actions, PINNED)}
        </>
      ) : (
        <>
          <LevelPlaceContext value="nowhere">{level}</LevelPlaceContext>
          {block("action", actions)}
          {block("aside", props.aside)}
        </>
      )}
      {block(
        "links",
        (details || links.length > 0) && (
          <>
            {details && (
              <button
                type="button"
                className="sv-link rv2__details-toggle"
                aria-expanded={showsDetails}
                aria-controls={detailsId}
                onClick={toggleDetails}
              >
                {detailsLabel}
                <Chevron to="down" />
              </button>
            )}
            {links.map((link) => (
              <ActionLink key={link.label} action={link} hasIcon hasGlyph={props.pending} />
            ))}
          </>
        ),
      )}
      {props.footer && <div className="rv2__footer">{props.footer}</div>}
      {details && (
        <div id={detailsId} className="rv2__details" hidden={!showsDetails}>
          {details}
        </div>
      )}
    </>
  );
}
