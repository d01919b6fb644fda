/*
 * Assembles the settings, support and documents chapters and decides which variant of each the
 * current host and user get. Most choices follow from which callbacks the screen passes: an absent
 * one removes its row or button. Account deletion can be asked for from several places, but they
 * all set one flag here, which opens a single sheet. The small parts below keep only their own
 * state, and device settings live in their store.
 */
import { useState } from "react";
import { quickTakeName } from "../../api/trainers/quick-take-name";
import { buildVersionString } from "../../core/app-version";
import { hapticImpact } from "../../core/bridge/haptics";
import { useNotifyPrivacy } from "../../core/host/shell-switches";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { forMembers } from "../../shell/guest/guest-sign-in";
import { AccountDeletionSheet } from "../../support/account/AccountDeletionSheet";
import { ACCOUNT_DELETION_COPY } from "../../support/account/deletion-copy";
import { LinkAccountSheet } from "../../support/account/LinkAccountSheet";
import { NotificationsEntry } from "../../support/notifications/NotificationsEntry";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { Row } from "../../ui/kit/Row";
import { SwitchRow } from "../../ui/kit/Switch";
import {
  DEVICE_SETTING_ROWS,
  toggleDeviceSetting,
  useDeviceSettings,
} from "../blocks/device-settings";
import { RATE_APP_COPY } from "../blocks/profile-copy";
import { useSignOutHandler } from "../blocks/use-host";
import type { ProfileData } from "../data/use-profile-data";
import type { ProfileLayoutProps } from "../profile-props";
import { ClassicDocuments } from "./ClassicDocuments";
import { MessengerReminders, ProfileNotifyBlock } from "./ClassicReminders";
import { ChatSupport, FormSupport } from "./ClassicSupport";
import "./ClassicSettings.css";

interface ClassicSettingsProps {
  screen: ProfileLayoutProps;
  data: ProfileData;
}

/** The lower half of the classic profile: settings, support, documents. */
export function ClassicSettings({ screen, data }: ClassicSettingsProps) {
  const { accessToken, supportChat, onOpenSupport, onRateApp, onDeleteAccount } = screen;
  // Chooses between settings loaded from the server and the older messenger ones.
  // `ClassicDocuments` reads the same switch for its privacy centre, so the two appear together.
  const hasCentres = useNotifyPrivacy();
  // Nobody writes to a guest.
  const isGuest = useGuestMode();
  const [asksToDelete, setAsksToDelete] = useState(false);
  // Undefined when the screen cannot delete accounts. That also removes the button below, and the
  // privacy centre is given no way to ask.
  const askToDelete = onDeleteAccount && (() => setAsksToDelete(true));
  // Built once and placed by the kind of support. With a chat that can be opened it goes into the
  // documents, above the way to sign out; without a chat it goes into the support form.
  const deleteButton = askToDelete && (
    <Button full variant="ghost" onClick={askToDelete}>
      {ACCOUNT_DELETION_COPY.profileButton}
    </Button>
  );

  // A guest gets neither the notifications entry nor the reminders, but keeps the device settings
  // and the linking offer. The deletion sheet is mounted only along with `onDeleteAccount`, and
  // pressing a delete button merely opens it.
  return (
    <>
      <Chapter title="Настройки">
        <div className="sv-profile-stack sv-classic-settings">
          {!isGuest && (
            <>
              <div className="sv-rows">
                <NotificationsEntry
                  accessToken={accessToken}
                  tabActive={screen.tabActive}
                  refreshNonce={screen.refreshNonce}
                  supportChat={supportChat}
                  onOpenHref={screen.onContinueHref}
                />
              </div>
              {hasCentres ? (
                <ProfileNotifyBlock accessToken={accessToken} tabActive={screen.tabActive} />
              ) : (
                <MessengerReminders mailings={data} />
              )}
            </>
          )}
          <ProfileDeviceSettings />
          {screen.onOpenDevices && (
            <Offer
              head="Кнопки и виджеты"
              line={`${quickTakeName} и виджеты iPhone.`}
              label="Открыть"
              onPress={screen.onOpenDevices}
            />
          )}
          <Linking accessToken={accessToken} onLinked={screen.onAccountLinked} />
        </div>
      </Chapter>
      {onRateApp && (
        <div className="sv-rows">
          <Row
            icon="star"
            {...RATE_APP_COPY}
            haptic={false}
            onClick={() => {
              // The row's own haptic is switched off above, so this light one is the only response
              // to the press.
              hapticImpact("light");
              onRateApp();
            }}
          />
        </div>
      )}
      {supportChat && onOpenSupport ? (
        <ChatSupport known={screen.supportTickets} data={data} onOpenSupport={onOpenSupport} />
      ) : (
        <FormSupport data={data} onSupport={screen.onSupport}>
          {!supportChat && deleteButton}
        </FormSupport>
      )}
      <ClassicDocuments
        accessToken={accessToken}
        onAskToDelete={askToDelete}
        onWebSignOut={screen.onWebSignOut}
      >
        {supportChat && onOpenSupport && deleteButton}
      </ClassicDocuments>
      {onDeleteAccount && (
        <AccountDeletionSheet
          open={asksToDelete}
          onClose={() => setAsksToDelete(false)}
          onDelete={onDeleteAccount}
        />
      )}
      <p className="sv-profile-fine is-centred">Sanvel {buildVersionString()}</p>
    </>
  );
}

/**
 * One switch for each entry of `DEVICE_SETTING_ROWS`, in that order. A further setting needs an
 * entry there, with a key that the store knows, and no change here.
 */
function ProfileDeviceSettings() {
  // Subscribed to the store, so a switch redraws after its toggle without any state of its own.
  const device = useDeviceSettings();
  return (
    <>
      <h3>Звук и движение</h3>
      <div className="sv-rows">
        {DEVICE_SETTING_ROWS.map(({ key, title, hint }) => (
          <SwitchRow
            key={key}
            label={title}
            hint={hint}
            on={device[key]}
            data-device-setting={key}
            onToggle={() => toggleDeviceSetting(key)}
          />
        ))}
      </div>
    </>
  );
}

interface LinkingProps {
  accessToken: string;
  /**
   * Typed from the screen's props, so the result of linking passes through unchanged in shape.
   */
  onLinked: ProfileLayoutProps["onAccountLinked"];
}

function Linking({ accessToken, onLinked }: LinkingProps) {
  // A native sign-out handler is the sign of a phone app session. It picks both the wording and
  // the sheet's `side`, so the two have to come from this one value: with a handler the offer
  // speaks of linking Telegram and the side is "native".
  const isNativeSession = Boolean(useSignOutHandler());
  // Set to true only inside `forMembers`, so the sheet opens only when that wrapper lets the press
  // through.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Offer
        head="Один аккаунт на двух устройствах"
        line={
          isNativeSession
            ? "Свяжите приложение с Telegram — практики и серия станут общими."
            : "Свяжите Telegram с приложением на телефоне — практики и серия станут общими."
        }
        label="Связать"
        onPress={forMembers(() => setOpen(true))}
      />
      <LinkAccountSheet
        open={isOpen}
        side={isNativeSession ? "native" : "telegram"}
        accessToken={accessToken}
        onClose={() => setOpen(false)}
        onLinked={(result) => {
          // The sheet closes first, then the screen learns the result. Closing by hand takes the
          // other path and reports nothing.
          setOpen(false);
          onLinked(result);
        }}
      />
    </>
  );
}

interface OfferProps {
  head: string;
  line: string;
  label: string;
  onPress: () => void;
}

/**
 * A heading with one line and one button, shared by the devices entry and the linking offer. It
 * holds no state; the caller decides whether it is drawn and what a press does.
 */
const Offer = ({ head, line, label, onPress }: OfferProps) => (
  <>
    <h3>{head}</h3>
    <div className="sv-rows sv-row is-setting">
      <span className="sv-row-text sv-small">
        <BoundText text={line} />
      </span>
      <Button size="sm" variant="ghost" onClick={onPress}>
        {label}
      </Button>
    </div>
  </>
);
