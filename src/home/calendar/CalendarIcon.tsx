/*
 * Draws the calendar's small pictures: one component for the buttons that open and page it, one
 * for the type of an event. The pictures have an empty `alt`, so the button or text around them
 * has to carry the name.
 */
import { lookupTable } from "../../core/util/lookup-table";
import { trainerArtSources } from "../../ui/brand/art-sources";
import { Icon } from "../../ui/icons/Icon";
import { useBrandIcons } from "../../ui/switches/switches";

const LINE_ICONS = { entry: "calendar", prev: "arrowLeft", next: "arrowRight" } as const;

interface CalendarIconProps {
  name: keyof typeof LINE_ICONS;
  size: number;
}

export function CalendarIcon({ name, size }: CalendarIconProps) {
  // Without brand icons `prev` is the line icon `arrowLeft`; with them its art is asked for as
  // `/calendar/prev`.
  if (!useBrandIcons()) return <Icon name={LINE_ICONS[name]} size={size} />;
  return (
    <img
      {...trainerArtSources(`/calendar/${name}`)}
      alt=""
      width={size}
      height={size}
      draggable={false}
    />
  );
}

const TYPE_ART = lookupTable<string>({
  cohort_start: "cohort",
  zoom: "zoom",
  mastermind: "mastermind",
  psychologist: "psychologist",
  module_unlock: "module",
  webinar: "webinar",
});

/** What kind of event it is. A type that is newer than this version has an empty mark. */
export function EventTypeArt({ type, size }: { type: string; size: number }) {
  // `type` is a plain string, so a lookup may find nothing; `module_unlock` finds `module`.
  const art = TYPE_ART[type];
  if (!art) return <span className="sv-event-mark" data-event-type={type} />;
  return (
    <img
      {...trainerArtSources(`/calendar/type/${art}`)}
      alt=""
      width={size}
      height={size}
      draggable={false}
    />
  );
}
