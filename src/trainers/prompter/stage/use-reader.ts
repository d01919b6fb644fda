/*
 * Keeps the reader's choices as React state and writes speed and settings to the device when they
 * change. Darkness, flipping and the wish to follow are state only and start afresh with the
 * component. Without `prompterV2` the settings start from the defaults and are not stored.
 */
import { useState } from "react";
import { useFollowStatus } from "../follow/use-follow";
import {
  DEFAULT_PROMPTER_SETTINGS,
  normalizeSpeed,
  type PrompterSettings,
  readPrompterSettings,
  readSpeed,
  storePrompterSettings,
  storeSpeed,
} from "../stored/settings";

/** How the reader has set the prompter up. It outlasts one reading. */
export function useReader(prompterV2: boolean, followEnabled: boolean) {
  const [speed, setSpeed] = useState(readSpeed);
  const [settings, setSettings] = useState(() =>
    prompterV2 ? readPrompterSettings() : DEFAULT_PROMPTER_SETTINGS,
  );
  const [isDark, setDark] = useState(true);
  const [isFlipped, setFlipped] = useState(false);
  // Only the wish: following also needs the status "ready", so it resumes by itself when that
  // status returns.
  const [wantsFollow, setFollowing] = useState(false);
  const followStatus = useFollowStatus(followEnabled);

  return {
    prompterV2,
    speed,
    changeSpeed(next: number) {
      setSpeed(normalizeSpeed(next));
      storeSpeed(next);
    },
    settings,
    changeSettings(next: PrompterSettings) {
      setSettings(next);
      if (prompterV2) storePrompterSettings(next);
    },
    isDark,
    setDark,
    isFlipped,
    setFlipped,
    followStatus,
    isFollowing: wantsFollow && followStatus === "ready",
    setFollowing,
  };
}

export type Reader = ReturnType<typeof useReader>;
