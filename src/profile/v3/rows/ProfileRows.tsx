/*
 * Builds the rows of the profile screen: plain ones, ones with a switch and one with a choice of
 * hour, plus the group that holds them. The switch and hour rows go through the plain row and add
 * their control as its trailing part, so the picture and layout are settled in one place. Rows
 * keep no state of their own: the value comes from the caller, and a change goes back through a
 * callback.
 */
import { type ReactNode, useId } from "react";
import { formatHourLabel } from "../../../core/dates-ru";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { Icon } from "../../../ui/icons/Icon";
import type { IconName } from "../../../ui/icons/icon-name";
import { Chapter } from "../../../ui/kit/Chapter";
import { Row, type RowProps } from "../../../ui/kit/Row";
import { Switch } from "../../../ui/kit/Switch";
import { useBrandIcons } from "../../../ui/switches/switches";
import { PROFILE_ROW_ART, PROFILE_ROW_ICONS } from "./row-art";
import "../../../ui/patterns/Field.css";
import "./ProfileRows.css";

type OwnIcon = keyof typeof PROFILE_ROW_ICONS;

interface RowPicture {
  art?: keyof typeof PROFILE_ROW_ART;
  /** In the art's place while the redrawn pictures are off. */
  icon?: OwnIcon | IconName;
}

/**
 * Tells the profile's own icons from the shared set, and a name found in both is drawn from here.
 * Object.hasOwn leaves out inherited names such as "toString".
 */
const isOwnIcon = (name: string): name is OwnIcon => Object.hasOwn(PROFILE_ROW_ICONS, name);

const ProfileRowGlyph = ({ name }: { name: OwnIcon | IconName }) =>
  isOwnIcon(name) ? (
    <svg
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      <path d={PROFILE_ROW_ICONS[name]} />
    </svg>
  ) : (
    <Icon name={name} size={20} />
  );

export function ProfileRowIcon({ art, icon }: RowPicture) {
  // The hook stands first in the chain so that it runs on every render, whether or not there is
  // art. The result is a path only when the pictures are on and the row names one.
  const path = useBrandIcons() && art && PROFILE_ROW_ART[art];
  // The span is rendered even with no icon, so a row without a picture still has its lead element.
  if (!path) return <span className="sv-row-icon">{icon && <ProfileRowGlyph name={icon} />}</span>;
  return (
    <span className="sv-row-icon">
      <img
        {...(path.endsWith(".webp") ? { src: resolveArtFallback(path) } : trainerArtSources(path))}
        alt=""
        width={40}
        height={40}
        loading="lazy"
        decoding="async"
        draggable={false}
      />
    </span>
  );
}

/**
 * A group has either a visible heading with an id or just a label for screen readers, and the
 * "label" key decides which form is rendered.
 */
type ProfileRowGroupProps = { children: ReactNode } & (
  | { id: string; head: string }
  | { label: string }
);

export function ProfileRowGroup({ children, ...group }: ProfileRowGroupProps) {
  const rows = <div className="sv-rows sv-profile-rows">{children}</div>;
  if ("label" in group) return <section aria-label={group.label}>{rows}</section>;
  return (
    <Chapter id={group.id} title={group.head} titleId={`${group.id}-head`}>
      {rows}
    </Chapter>
  );
}

export const ProfileRow = ({
  art,
  icon,
  ...row
}: RowPicture & Omit<RowProps, "icon" | "lead" | "tone">) => (
  <Row lead={<ProfileRowIcon art={art} icon={icon} />} {...row} />
);

interface ProfileToggleRowProps extends RowPicture {
  rowId: string;
  title: string;
  subtitle?: string;
  checked: boolean;
  saving?: boolean;
  disabled?: boolean;
  dataDeviceSetting?: string;
  onToggle: () => void;
}

export function ProfileToggleRow({
  checked,
  saving,
  disabled,
  dataDeviceSetting,
  onToggle,
  ...row
}: ProfileToggleRowProps) {
  // Ties the subtitle to the switch as its description: row "reminder" gives "pf3-reminder-hint".
  // Without a subtitle it stays empty, so the switch doesn't point to an element that isn't there.
  // The id comes from rowId, so two rows with the same rowId on one page would clash.
  const hintId = row.subtitle && `pf3-${row.rowId}-hint`;
  return (
    <ProfileRow
      {...row}
      subtitleId={hintId}
      trailing={
        <Switch
          on={checked}
          label={row.title}
          busy={saving}
          disabled={disabled}
          aria-describedby={hintId}
          data-device-setting={dataDeviceSetting}
          onToggle={onToggle}
        />
      }
    />
  );
}

/**
 * The current hour should be one of the hours, since the select has no other option to show it
 * with.
 */
interface HourRowProps {
  hint?: string;
  hours: readonly number[];
  hour: number;
  disabled: boolean;
  onChoose: (hour: number) => void;
}

/**
 * The select is controlled, so a new hour shows only once the caller passes it back. Its DOM value
 * is a string and is turned into a number before onChoose gets it. The id is made even without a
 * hint, but the select refers to it only when there is one.
 */
export function HourRow({ hint, hours, hour, disabled, onChoose }: HourRowProps) {
  const hintId = useId();
  const title = "Во сколько напомнить";
  return (
    <ProfileRow
      rowId="reminder-hour"
      title={title}
      subtitle={hint}
      subtitleId={hintId}
      trailing={
        <select
          className="sv-input"
          aria-label={title}
          aria-describedby={hint && hintId}
          value={hour}
          disabled={disabled}
          onChange={(event) => onChoose(Number(event.target.value))}
        >
          {hours.map((one) => (
            <option key={one} value={one}>
              {formatHourLabel(one)}
            </option>
          ))}
        </select>
      }
    />
  );
}
