/*
 * Lays out a result from top to bottom in the unified style. The props are first reduced to the
 * links and rows that are present, then each part goes through one `block` function, which drops
 * empty content and numbers the rest for the entrance. Parts below the rows carry `FOLLOWER`, the
 * mark by which an opening or closing row finds what has to slide with it.
 */
import { hasFocusFeedback } from "../../voice/feedback/focus";
import { ActionBar, hasAction, PINNED } from "./ActionBar";
import { ActionLink } from "./ActionLink";
import { createBlocks } from "./blocks";
import { MainPointBlock } from "./MainPointBlock";
import { hasMetaLine, MetaLine } from "./MetaLine";
import { isPresent, type ResultFrameProps, type ResultRowSpec } from "./props";
import { ResultRows } from "./ResultRows";
import { FOLLOWER } from "./row-motion";
import { TomorrowReminderSlot } from "./TomorrowReminderSlot";

/** A short head, the main point, and a list of rows that open in place. */
export function UnifiedLayout(props: ResultFrameProps) {
  const { focus, focusNode, level, listen, details, detailsLabel = "Подробный разбор" } = props;
  const links = (props.links ?? []).filter(isPresent);
  // `filter` gives a new array, so the push below leaves the caller's `rows` as they were.
  const rows: ResultRowSpec[] = (props.rows ?? []).filter(isPresent);
  if (details) {
    rows.push({ slot: "details", id: "details-more", title: detailsLabel, body: details });
  }
  // Made anew on each render so that turns start from 0. They follow the order of the calls below:
  // with a hero, no children and a main point, the hero gets 0 and the main point 1.
  const block = createBlocks();

  return (
    <>
      {block("hero", props.hero)}
      {block("glance", props.children)}
      {block(
        "main",
        focusNode || (hasFocusFeedback(focus) && <MainPointBlock focus={focus} listen={listen} />),
      )}
      {block("ask", props.ask)}
      {block("after", props.after)}
      {block("rows", (rows.length > 0 || level) && <ResultRows rows={rows} level={level} />)}
      {block("aside", props.aside, FOLLOWER)}
      <div {...FOLLOWER}>
        <TomorrowReminderSlot />
      </div>
      {block("meta", hasMetaLine(props) && <MetaLine {...props} />, FOLLOWER)}
      {block(
        "links",
        links.length > 0 &&
          links.map((link) => <ActionLink key={link.label} action={link} hasIcon={false} />),
        FOLLOWER,
      )}
      {props.footer && (
        <div className="rv2__footer" {...FOLLOWER}>
          {props.footer}
        </div>
      )}
      {block(
        "action",
        hasAction(props) && <ActionBar {...props} isPinned hasIcons={false} />,
        PINNED,
      )}
    </>
  );
}
