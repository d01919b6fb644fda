/*
 * Shows the drawn settings picture at the asked size, or the line icon at that size while the
 * brand icons are off.
 */
import { Icon } from "../icons/Icon";
import { useBrandIcons } from "../switches/switches";
import { trainerArtSources } from "./art-sources";

export function SettingsGear({ size }: { size: number }) {
  if (!useBrandIcons()) return <Icon name="settings" size={size} />;
  return (
    <img
      {...trainerArtSources("/profile/rows/settings")}
      alt=""
      width={size}
      height={size}
      decoding="async"
      draggable={false}
    />
  );
}
