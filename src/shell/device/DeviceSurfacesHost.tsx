/*
 * Connects the device controller to React: effects pass it changes of props, choice and status,
 * and its stores decide which sheets are rendered. The controller is created once and reads the
 * current props through a ref. The recording sheet takes precedence over a waiting take, while the
 * devices panel depends only on being enabled.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { useStore } from "../../core/store";
import { readQuickTakeChoice, subscribeQuickTakeChoice } from "./device-plugin";
import { QuickTakeInboxSheet } from "./quick-take/QuickTakeInboxSheet";
import { ANALYSED_MAX_SEC } from "./quick-take/quick-take-copy";
import { quickTakeServices } from "./quick-take/services";
import { ButtonRecordingSheet } from "./surfaces/ButtonRecordingSheet";
import { DevicesPanel } from "./surfaces/DevicesPanel";
import { createDeviceSurfaces, type DeviceSurfacesHostProps } from "./surfaces/device-surfaces";

const RECORDING_LOOK_MS = 2_000;

/** What an iPhone's button, controls and widgets show and start in the app. */
export function DeviceSurfacesHost(props: DeviceSurfacesHostProps) {
  const { accessToken, enabled, canPrompt, devicesOpen } = props;
  const latest = useRef(props);
  // Written on every render, because the controller outlives each set of props and would otherwise
  // keep reading the first one.
  latest.current = props;
  const [device] = useState(() => createDeviceSurfaces(() => latest.current, quickTakeServices));
  const { status, topic, day, ...shown } = useStore(device.state);
  const { isOpen, phase } = useStore(device.inbox.state);
  const isChosen = useSyncExternalStore(subscribeQuickTakeChoice, readQuickTakeChoice);
  // The surfaces work only when the host is enabled and the person has chosen them; the panel
  // below is given the bare choice instead.
  const isOn = enabled && isChosen;
  const recording = status?.recording ?? null;
  // A boolean, so that a refreshed status with a new recording object doesn't restart the polling
  // timer below.
  const isRecording = recording !== null;

  useEffect(() => device.mount(), [device]);
  useEffect(() => {
    // Depends on being enabled, not on the choice, so launch actions are taken even with the
    // button's recording switched off.
    if (enabled) void device.takeActions();
  }, [device, enabled]);
  // A change of account, day or choice runs this again; what loadTopic returns serves as the
  // effect's cleanup.
  useEffect(
    () => (isOn ? device.loadTopic(accessToken, day) : undefined),
    [device, isOn, accessToken, day],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them may change what is wanted
  useEffect(() => void device.configure(), [device, status, isOn, topic]);
  useEffect(() => device.inbox.follow(canPrompt), [device, canPrompt]);
  useEffect(() => {
    if (!isRecording) return undefined;
    // Asks again every two seconds while a recording is known, so that its end shows up here;
    // without a recording there is no timer.
    const timer = setInterval(device.refresh, RECORDING_LOOK_MS);
    return () => clearInterval(timer);
  }, [device, isRecording]);

  // Read on each render; the subscription to the inbox state above is what brings a new render
  // when that state changes.
  const take = device.inbox.shownTake();
  return (
    <>
      {recording && (
        <ButtonRecordingSheet
          open={recording.startedAt !== shown.closedRecording}
          recording={recording}
          topic={status?.topic ?? null}
          isStopping={shown.isStopping}
          hasStopFailed={shown.hasStopFailed}
          onStop={device.stopRecording}
          onClose={device.closeRecording}
        />
      )}
      {!recording && take && (
        <QuickTakeInboxSheet
          open={isOpen}
          take={take}
          now={shown.refreshedAt}
          capSeconds={status?.capSeconds ?? ANALYSED_MAX_SEC}
          phase={phase}
          actions={device.inbox}
        />
      )}
      {enabled && (
        <DevicesPanel
          open={devicesOpen}
          status={status}
          note={shown.note}
          isOn={isChosen}
          topic={topic}
          onShowTake={device.showWaitingTake}
          onClose={device.closePanel}
        />
      )}
    </>
  );
}
