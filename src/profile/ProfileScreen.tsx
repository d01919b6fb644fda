/*
 * Shows one of two profile layouts, each loaded lazily with the same skeleton in its place, and
 * mounts it anew when the account key changes.
 */
import { useEffect } from "react";
import { lateScreen } from "../ui/lazy/late-screen";
import { ScreenSkeleton } from "../ui/skeleton/ScreenSkeleton";
import { accountKeyOf } from "./data/account-key";
import type { ProfileLayoutProps } from "./profile-props";
import "./ProfileScreen.css";

const Placeholder = () => (
  <section className="sv-column-wide sv-profile">
    <ScreenSkeleton shape="profile" label="Загружаем профиль…" />
  </section>
);

const ProfileV3 = lateScreen(() => import("./v3/ProfileV3"), "ProfileV3", { Placeholder });
const ProfileClassic = lateScreen(() => import("./classic/ProfileClassic"), "ProfileClassic", {
  Placeholder,
});

/**
 * Needs the same flag that ProfileScreen will get, or the other layout's code is loaded ahead.
 */
export const preloadProfileLayout = (isV3: boolean) =>
  (isV3 ? ProfileV3 : ProfileClassic).preload();

export function ProfileScreen({
  profileV3 = false,
  ...screen
}: ProfileLayoutProps & { profileV3?: boolean }) {
  useEffect(() => {
    // Set once on mount, on the root element, and not put back on leaving.
    document.documentElement.dataset.theme = "light";
  }, []);

  const Layout = profileV3 ? ProfileV3 : ProfileClassic;
  // Nothing of one account is left on the screen for the next.
  return <Layout key={accountKeyOf(screen.accessToken)} {...screen} />;
}
