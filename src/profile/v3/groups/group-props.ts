import type { ProfileData } from "../../data/use-profile-data";
import type { ProfileLayoutProps } from "../../profile-props";
import type { Panels } from "../use-panels";

/** A group of rows draws the sheets that its rows open. */
export interface GroupProps {
  screen: ProfileLayoutProps;
  data: ProfileData;
  panels: Panels;
}
