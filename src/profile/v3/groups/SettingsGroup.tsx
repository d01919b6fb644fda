/*
 * Draws the settings rows of the profile: notifications, reminders, privacy, device toggles,
 * devices, home shortcut and account linking. One switch picks between two arrangements, the
 * privacy centre with notification reminders or the messenger reminders with a footnote. Guest
 * mode takes out the rows about messages, while linking stays visible behind a wrapper for
 * members. The privacy and linking dialogs are drawn after the rows and share one piece of state,
 * which the rows set and the dialogs clear.
 */
import { useState } from "react";
import { quickTakeName } from "../../../api/trainers/quick-take-name";
import { useNotifyPrivacy } from "../../../core/host/shell-switches";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { forMembers } from "../../../shell/guest/guest-sign-in";
import { LinkAccountSheet } from "../../../support/account/LinkAccountSheet";
import { NotificationsEntry } from "../../../support/notifications/NotificationsEntry";
import {
  DEVICE_SETTING_ROWS,
  toggleDeviceSetting,
  useDeviceSettings,
} from "../../blocks/device-settings";
import { HomeShortcutSlot } from "../../blocks/HomeShortcutSlot";
import { PRIVACY_ROW_COPY, PrivacyCentreHost } from "../../blocks/PrivacyCentreHost";
import { useSignOutHandler } from "../../blocks/use-host";
import { ProfileRow, ProfileRowGroup, ProfileRowIcon, ProfileToggleRow } from "../rows/ProfileRows";
import { MessengerReminderRows, ReminderFootnote } from "../settings/MessengerReminderRows";
import { NotificationReminderRows } from "../settings/NotificationReminderRows";
import type { GroupProps } from "./group-props";

/**
 * Links each device setting to its picture; the same word serves as art and as icon. The lookup is
 * by key, so a setting added to DEVICE_SETTING_ROWS needs an entry here too. The as const keeps
 * the literal names that the row's props can be checked against.
 */
const DEVICE_ROW_ART = { sounds: "sound", haptics: "vibrate", reduceMotion: "motion" } as const;

/**
 * The shared panels are left out because this group opens its dialogs from its own state.
 */
interface SettingsGroupProps extends Omit<GroupProps, "panels"> {
  /** Opens the question before a deletion. */
  onAskToDelete?: () => void;
}

export function SettingsGroup({ screen, data, onAskToDelete }: SettingsGroupProps) {
  const { accessToken } = screen;
  // Read in two places that have to agree: the rows above and the dialogs below. The privacy row
  // sets "privacy", and only the host drawn under the same switch answers to it. The row itself
  // has no guest check, unlike the reminders beside it.
  const hasCentres = useNotifyPrivacy();
  // Nobody writes to a guest.
  const isGuest = useGuestMode();
  const device = useDeviceSettings();
  // Only the presence of a sign-out handler matters here; the handler is not called. It tells the
  // linking sheet which side this session is on, "native" or "telegram".
  const isNativeSession = Boolean(useSignOutHandler());
  // One value for both dialogs means that at most one is open, and a single close serves them
  // both.
  const [dialog, setDialog] = useState<"privacy" | "link" | null>(null);
  const close = () => setDialog(null);

  return (
    <div>
      <ProfileRowGroup id="pf3-settings" head="Настройки">
        {!isGuest && (
          <NotificationsEntry
            lead={<ProfileRowIcon art="notifications" icon="bell" />}
            accessToken={accessToken}
            tabActive={screen.tabActive}
            refreshNonce={screen.refreshNonce}
            supportChat={screen.supportChat}
            onOpenHref={screen.onContinueHref}
          />
        )}
        {hasCentres ? (
          <>
            <ProfileRow
              rowId="privacy"
              art="privacy"
              icon="lock"
              title={PRIVACY_ROW_COPY.title}
              subtitle={PRIVACY_ROW_COPY.subtitle}
              haspopup
              onClick={() => setDialog("privacy")}
            />
            {!isGuest && (
              <NotificationReminderRows accessToken={accessToken} tabActive={screen.tabActive} />
            )}
          </>
        ) : (
          !isGuest && <MessengerReminderRows mailings={data} />
        )}
        {DEVICE_SETTING_ROWS.map(({ key, title, hint }) => (
          <ProfileToggleRow
            key={key}
            rowId={`device-${key}`}
            art={DEVICE_ROW_ART[key]}
            icon={DEVICE_ROW_ART[key]}
            title={title}
            subtitle={hint}
            checked={device[key]}
            dataDeviceSetting={key}
            onToggle={() => toggleDeviceSetting(key)}
          />
        ))}
        {screen.onOpenDevices && (
          <ProfileRow
            rowId="devices"
            art="devices"
            icon="mic"
            title="Кнопки и виджеты"
            subtitle={`${quickTakeName} и виджеты iPhone`}
            onClick={screen.onOpenDevices}
          />
        )}
        {screen.homeShortcut && <HomeShortcutSlot variant="v3" />}
        <ProfileRow
          rowId="link"
          art="link"
          icon="link"
          title="Один аккаунт на двух устройствах"
          subtitle="Свяжите приложение с Telegram: общие практики и серия"
          haspopup
          onClick={forMembers(() => setDialog("link"))}
        />
      </ProfileRowGroup>
      {hasCentres ? (
        <PrivacyCentreHost
          open={dialog === "privacy"}
          accessToken={accessToken}
          onClose={close}
          onDeleteAccount={onAskToDelete}
        />
      ) : (
        !isGuest && <ReminderFootnote />
      )}
      <LinkAccountSheet
        open={dialog === "link"}
        side={isNativeSession ? "native" : "telegram"}
        accessToken={accessToken}
        onClose={close}
        onLinked={(result) => {
          // The sheet is closed before the screen hears of the link, so whatever the screen does
          // with the result, the dialog state is already cleared.
          close();
          screen.onAccountLinked(result);
        }}
      />
    </div>
  );
}
