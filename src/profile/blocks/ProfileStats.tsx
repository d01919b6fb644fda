/*
 * Decides whether the profile's figures are worth showing and draws a single figure.
 * `statsSectionState` answers for the section as a whole, while a tile can still be loading inside
 * a section that is already shown.
 */
import type { ReactNode } from "react";
import { peekVisitStreak } from "../../api/practice/visit-streak";
import { hapticSelection } from "../../core/bridge/haptics";
import { SkeletonBar } from "../../ui/skeleton/pieces";
import type { ProfileData } from "../data/use-profile-data";
import type { ProfileLayoutProps } from "../profile-props";
import "../../ui/patterns/Stats.css";
import "./ProfileStats.css";

export function statsSectionState(
  { accessToken, visitStreak }: ProfileLayoutProps,
  { stats, loading }: ProfileData,
) {
  // One source is enough, and it is checked before `loading`, so figures in hand stay visible
  // while the rest is fetched.
  if (stats || visitStreak || peekVisitStreak(accessToken)) return "shown";
  return loading ? "loading" : "hidden";
}

export const ProfileStatArt = ({ name }: { name: "days" | "week" | "materials" }) => (
  <img src={`/profile/stats/${name}.webp`} alt="" width={20} height={20} draggable={false} />
);

interface ProfileStatTileProps {
  value: string | number;
  label: string;
  art: ReactNode;
  loading?: boolean;
  onPress?: () => void;
}

/** One of the four figures in a `sv-profile-stats`. */
export function ProfileStatTile({ value, label, art, loading, onPress }: ProfileStatTileProps) {
  // While loading, the bar takes the place of both picture and value, whatever `value` holds; the
  // label stays, and hidden text tells screen readers of the wait.
  const content = (
    <>
      {loading ? (
        <b className="sv-skel">
          <SkeletonBar width={36} height={20} />
          <span className="sv-sr-only">Загружаем</span>
        </b>
      ) : (
        <b>
          {art}
          {value}
        </b>
      )}
      <small>{label}</small>
    </>
  );
  // Without a handler the tile is a plain `div`, so it takes no focus and isn't announced as a
  // button.
  if (!onPress) return <div>{content}</div>;

  const press = () => {
    hapticSelection();
    onPress();
  };
  return (
    <button type="button" onClick={press}>
      {content}
    </button>
  );
}
