/*
 * Turns a role, or none, into a list of situation titles, each title being its item's key.
 */
import { type RoleKey, roleSituations } from "../../shared/answers";
import "../../shared/PathStations.css";

export const SituationChips = ({ role }: { role: RoleKey | null }) => (
  <ul className="sv-run-chips">
    {roleSituations(role).map((title) => (
      <li key={title}>{title}</li>
    ))}
  </ul>
);
