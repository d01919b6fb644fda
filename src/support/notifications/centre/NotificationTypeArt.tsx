/*
 * Picks a decorative image for a notice by its category, and leaves it out for categories other
 * than courses when brand icons are switched off.
 */
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { useBrandIcons } from "../../../ui/switches/switches";
import type { NotificationCategory } from "./model";

const NOTIFICATION_TYPE_ART: Record<NotificationCategory, string> = {
  courses: "course",
  calendar: "reminder",
  analysis: "analysis",
  support: "support",
  achievements: "achievements",
  other: "other",
};

export function NotificationTypeArt({ category }: { category: NotificationCategory }) {
  // The hook stands first so that it runs on each render; after the category test, `&&` would skip
  // it for courses.
  if (!useBrandIcons() && category !== "courses") return null;
  return (
    <img
      {...trainerArtSources(`/notifications/type/${NOTIFICATION_TYPE_ART[category]}`)}
      alt=""
      width={40}
      height={40}
      loading="lazy"
      draggable={false}
    />
  );
}
