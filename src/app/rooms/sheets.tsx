import { useEffect, useEffectEvent } from "react";
import type { FeatureFlags } from "../../api/start/flags";
import type { ScreenKey } from "../../core/screen-key";
import { DEFAULT_LEAGUE_FLAGS } from "../../trainers/league/league-flags";
import {
  closeLeagueOverlay,
  publishLeagueFlags,
  useLeagueOverlay,
} from "../../trainers/league/league-state";
import { RoomSheet } from "./RoomSheet";

/* What lies over the screens, until the real sheets take its place. */

/** A sheet that has nothing to show yet: whoever waits for it goes on at once. */
function PassThrough({ onPass }: { onPass: () => void }) {
  const pass = useEffectEvent(onPass);
  useEffect(() => pass(), []);
  return null;
}

export const PracticeReminderOptInSheet = ({
  onClose,
}: {
  open: boolean;
  accessToken: string;
  onClose: () => void;
}) => <PassThrough onPass={onClose} />;

export const PushSoftAsk = ({ onDone }: { accessToken: string; onDone: () => void }) => (
  <PassThrough onPass={onDone} />
);

export const GuestSavedNotice = ({ onDone }: { saved: boolean; onDone: () => void }) => (
  <PassThrough onPass={onDone} />
);

export interface DeviceSurfacesHostProps {
  accessToken: string;
  enabled: boolean;
  canPrompt: boolean;
  devicesOpen: boolean;
  onOpenDevices: () => void;
  onCloseDevices: () => void;
  onOpenResult: (sessionId: string) => void;
  onLaunchToday: () => void;
  onLaunchWarmup: () => void;
}
export const DeviceSurfacesHost = (_: DeviceSurfacesHostProps) => null;

export const AndroidSiteUpdate = (_: { flagOn: boolean; config: unknown }) => null;

export interface LeagueHostProps {
  flags: FeatureFlags["flags"];
  token: string;
  screen: ScreenKey;
  ready: boolean;
  onToast: (text: string) => void;
  link: string | null;
  onLink: (link: string | null) => void;
  onHome: () => void;
}
/** Offers the way into the league, and says there that it comes later. */
export function LeagueHost({ flags: { league_v1: league } }: LeagueHostProps) {
  useEffect(() => {
    publishLeagueFlags({ ...DEFAULT_LEAGUE_FLAGS, league, known: true });
    return () => publishLeagueFlags(DEFAULT_LEAGUE_FLAGS);
  }, [league]);
  return (
    useLeagueOverlay() && (
      <RoomSheet
        title="Лига недели"
        art="/trainers/v5/challenge-card.webp"
        lead="Лига и дуэли ещё готовятся."
        onClose={closeLeagueOverlay}
      />
    )
  );
}
