/*
 * Stacks the messages that lie between the header and the screen: a profile error, the word on a
 * guest's saved data, toasts, and the Android site update. Each of them but the toasts is drawn
 * only when its state in the root calls for it.
 */
import { isAndroidShell } from "../../core/host/kind";
import { FailureText } from "../../ui/kit/FailureText";
import { ToastHost } from "../../ui/toast/ToastHost";
import "../../ui/patterns/Notice.css";
import { PROFILE_NOT_LOADED } from "../boot/arrive";
import { runBoot } from "../boot/run-boot";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { AndroidSiteUpdate, GuestSavedNotice } from "../screens/lazy-screens";

/** What is said above every screen, whichever it is. */
export function FrameNotices() {
  const root = useRoot();
  const error = useField(root.person, "profileError");
  const guestSaved = useField(root.sheets, "guestSaved");
  // Only PROFILE_NOT_LOADED gets the retry button, since that button runs the whole boot again;
  // another error shows just its text. Any guestSaved value other than "saved" still shows the
  // notice, with saved as false, and closing it sets the field back to null.
  return (
    <>
      {error && (
        <p className="sv-notice is-error app-frame__notice" role="alert">
          <span>
            <FailureText text={error} />
          </span>
          {error === PROFILE_NOT_LOADED && (
            <button type="button" onClick={() => void runBoot(root)}>
              Повторить
            </button>
          )}
        </p>
      )}
      {guestSaved && (
        <GuestSavedNotice
          saved={guestSaved === "saved"}
          onDone={() => root.sheets.set({ guestSaved: null })}
        />
      )}
      <ToastHost />
      <SiteUpdate />
    </>
  );
}

function SiteUpdate() {
  const { flags, config } = useFields(useRoot().data);
  // Past this line the flag is known to be on, which is why flagOn is passed below without a
  // value.
  if (!isAndroidShell() || !flags.android_site_update_v1) return null;
  return <AndroidSiteUpdate flagOn config={config.android_site_update_v1} />;
}
