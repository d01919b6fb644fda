/*
 * Draws the notification settings page around one state that the useNotificationSettings hook
 * owns. The screen keeps the hook's control and hands it down, so the rows save through it, and
 * the push row calls its refresh after a change on the device. Loading, failure and ready exclude
 * each other, while the news channel row stands outside them and shows even when the settings
 * could not be loaded. Which of the other rows appear depends on the delivery channels in the
 * settings and on the platform, which is found separately.
 */
import { useId, useState } from "react";
import { runsInNativeShell } from "../../../core/host/kind";
import { filtersOutsideLinks } from "../../../core/outside-links";
import { requestWriteAccess, writeAccessState } from "../../../shell/push/bot-access";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { LoadingLines } from "../../../ui/kit/LoadingLines";
import { Row } from "../../../ui/kit/Row";
import { lateScreen } from "../../../ui/lazy/late-screen";
import { NEWS_CHANNEL_COPY, openNewsChannel } from "../../news-channel";
import type { NotificationSettings } from "../../notification-settings";
import { NotificationTypeArt } from "../centre/NotificationTypeArt";
import { NewsRow, ReminderRows } from "../SettingRows";
import {
  NOTIFICATION_SETTINGS_COPY as COPY,
  deliveryChannelNote,
  quietHoursNote,
} from "../settings-copy";
import {
  type NotificationSettingsControl,
  useNotificationSettings,
} from "../use-notification-settings";
import { type PushRowPlatform, usePushRowPlatform } from "./use-push-row-platform";
import "./NotificationSettingsScreen.css";

/**
 * The import sits inside a function, so the row's code isn't loaded along with this module. The
 * row is used for whatever platform the hook returns, Android as well as iOS.
 */
const IphonePushRow = lateScreen(() => import("./IphonePushRow"), "IphonePushRow");

interface NotificationSettingsScreenProps {
  accessToken: string;
  onBack: () => void;
}

export function NotificationSettingsScreen({
  accessToken,
  onBack,
}: NotificationSettingsScreenProps) {
  const control = useNotificationSettings(accessToken);
  // Null until the shell has answered, so the push row can appear after the settings do.
  const platform = usePushRowPlatform();
  const { state } = control;

  return (
    <div className="sv-notify-settings">
      <header>
        <button
          type="button"
          className="sv-icon-button"
          aria-label={COPY.back}
          ref={takeFocus}
          onClick={onBack}
        >
          <Chevron to="left" />
        </button>
        <h3>{COPY.title}</h3>
      </header>
      {state.status === "loading" && <LoadingLines label={COPY.loading} lines={5} />}
      {state.status === "error" && <ErrorNotice text={COPY.loadError} onRetry={control.retry} />}
      {state.status === "ready" && (
        <NotificationSettingsRows
          accessToken={accessToken}
          platform={platform}
          settings={state.settings}
          control={control}
        />
      )}
      {!filtersOutsideLinks() && <NewsChannelRow />}
      {control.saveError && <ErrorNotice text={COPY.saveError} />}
      {state.status === "ready" && <AlwaysSent />}
    </div>
  );
}

/**
 * Kept at module level so that the ref has one identity and React calls it on mount and unmount
 * only. An inline arrow would pull the focus back to the button on each render. On unmount the
 * argument is null, which the ?. lets pass.
 */
const takeFocus = (button: HTMLElement | null) => button?.focus();

interface NotificationSettingsRowsProps {
  accessToken: string;
  platform: PushRowPlatform | null;
  settings: NotificationSettings;
  control: NotificationSettingsControl;
}

function NotificationSettingsRows({
  accessToken,
  platform,
  settings,
  control,
}: NotificationSettingsRowsProps) {
  const { channel, newsChannel } = settings;
  // News may go to Telegram while reminders go another way, and then the row still shows. With
  // channel null the whole block of rows below is left out, so newsChannel alone doesn't bring it
  // up.
  const hasNews = channel === "telegram" || newsChannel === "telegram";
  // iosPush is true for Android, too, since a platform of either kind is not null.
  const options = { iosPush: platform !== null, newsChannel };
  return (
    <>
      {platform && (
        <IphonePushRow accessToken={accessToken} platform={platform} onChanged={control.refresh} />
      )}
      <p className="sv-notify-settings__channel">
        <BoundText text={deliveryChannelNote(channel, runsInNativeShell(), options)} />
      </p>
      {channel === "telegram" && <WriteAccessBanner />}
      {channel && (
        <div>
          <div className="sv-rows">
            <ReminderRows label={COPY.reminders} settings={settings} control={control} />
            {hasNews && <NewsRow settings={settings} control={control} />}
          </div>
          <p className="sv-rows-note">
            <BoundText text={quietHoursNote(settings.quietHours)} />
          </p>
        </div>
      )}
    </>
  );
}

/**
 * Moves from a request to a confirmation within one mount. The answer of requestWriteAccess goes
 * straight into the state, so a refusal leaves the request standing for as long as the access is
 * still askable.
 */
function WriteAccessBanner() {
  const [isGrantedHere, setGrantedHere] = useState(false);
  if (isGrantedHere) {
    return (
      <p className="sv-notice is-success" role="status">
        <Icon name="check" />
        <span>{COPY.writeAccessGranted}</span>
      </p>
    );
  }
  // Must come after the check of isGrantedHere: the access is read anew on each render, and once a
  // grant has taken it out of "askable", this line would hide the confirmation.
  if (writeAccessState() !== "askable") return null;
  return (
    <p className="sv-notice">
      <Icon name="bell" />
      <span>
        <BoundText text={COPY.writeAccess} />
      </span>
      <button type="button" onClick={() => void requestWriteAccess().then(setGrantedHere)}>
        {COPY.writeAccessAction}
      </button>
    </p>
  );
}

/**
 * Opens the channel and changes no setting, which is why it needs neither the control nor loaded
 * settings.
 */
const NewsChannelRow = () => (
  <div className="sv-rows">
    <Row
      icon="send"
      title={NEWS_CHANNEL_COPY.row}
      subtitle={runsInNativeShell() ? NEWS_CHANNEL_COPY.rowHintShell : NEWS_CHANNEL_COPY.rowHint}
      onClick={() => openNewsChannel("notification_settings")}
    />
  </div>
);

/**
 * The picture goes by position: item 0 gets "analysis" and the later ones "support", so a new
 * order in the copy gives the pictures to other texts. The texts are also the keys and have to
 * differ from each other.
 */
function AlwaysSent() {
  const id = useId();
  return (
    <section className="sv-notify-settings__always" aria-labelledby={id}>
      <h4 id={id}>{COPY.always}</h4>
      <ul className="sv-rows">
        {COPY.alwaysItems.map((item, index) => (
          <li key={item} className="sv-row">
            <NotificationTypeArt category={index === 0 ? "analysis" : "support"} />
            {item}
          </li>
        ))}
      </ul>
    </section>
  );
}
