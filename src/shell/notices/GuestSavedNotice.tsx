/*
 * Shows a short notice after a sign-in and calls onDone after 3.4 seconds or on a tap. It doesn't
 * hide itself: the owner has to take it down.
 */
import { useEffect, useState } from "react";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { isFirstRunPolish } from "../../ui/switches/switches";
import "./GuestSavedNotice.css";

const GUEST_SAVED_NOTICE = { title: "Вход выполнен", text: "Первый день сохранён" };
const GUEST_SAVED_NOTICE_MS = 3400;

/** Tells who has just signed in, and that their first day as a guest came along. */
export function GuestSavedNotice({
  onDone,
  saved = true,
}: {
  /**
   * Keep its identity stable between renders, since a new function starts the 3.4 seconds over.
   */
  onDone: () => void;
  saved?: boolean;
}) {
  const [isIn, setIn] = useState(false);
  useEffect(() => {
    // The class comes a frame after mounting, so the styles have a first state to move from.
    const frame = requestAnimationFrame(() => setIn(true));
    return () => cancelAnimationFrame(frame);
  }, []);
  useEffect(() => {
    const timer = setTimeout(onDone, GUEST_SAVED_NOTICE_MS);
    return () => clearTimeout(timer);
  }, [onDone]);
  useEffect(() => {
    if (!isFirstRunPolish()) return undefined;
    const { dataset } = document.documentElement;
    // Sets data-guest-notice on the root element, where styles outside this component can see it;
    // unmounting removes it.
    dataset.guestNotice = "on";
    return () => {
      delete dataset.guestNotice;
    };
  }, []);

  return (
    <div className="sv-guest-notice" role="status" aria-live="polite">
      <button type="button" className={classNames(isIn && "is-in")} onClick={onDone}>
        <Icon name="check" size={24} />
        <span>
          <b>{GUEST_SAVED_NOTICE.title}</b>
          {saved && <span>{GUEST_SAVED_NOTICE.text}</span>}
        </span>
      </button>
    </div>
  );
}
