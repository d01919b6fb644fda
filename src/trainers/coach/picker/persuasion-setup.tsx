/*
 * Holds the selected character and the typed role for a persuasion, and packs them with a scenario
 * id into a practice start.
 */
import { useState } from "react";
import { COACH_ROLE_MAX } from "../../../api/text-limits";
import { PERSUASION_CHARACTERS } from "../../framework/catalog/persuasion";
import { isUnlockedAtLevel } from "../../framework/entry/library";
import type { PracticeStart } from "./choice";
import "../../../ui/patterns/Field.css";
import "./Pickers.css";

/** Whom one talks to, and as whom. A character that the level doesn't allow gives way to the first one. */
export function usePersuasionSetup(level: number | null) {
  const [characterId, setCharacterId] = useState<string | null>(null);
  const [role, setRole] = useState("");
  const characters = PERSUASION_CHARACTERS.filter((entry) => isUnlockedAtLevel(entry, level));
  // The stored id isn't cleared when its character is locked, so the selection comes back if the
  // level allows it again. An empty list leaves the character undefined.
  const character = characters.find(({ id }) => id === characterId) ?? characters[0];

  // Null when there is no character to talk to. The role goes along exactly as typed, and is an
  // empty string if untouched.
  const startOf = (scenarioId: string): PracticeStart | null =>
    character ? { choice: { kind: "persuasion", character }, scenarioId, role } : null;

  const roleField = (
    <label className="sv-field">
      <span className="sv-field-label">Ваша роль в разговоре (необязательно)</span>
      <input
        className="sv-input"
        maxLength={COACH_ROLE_MAX}
        placeholder="Например, руководитель проекта"
        value={role}
        onChange={({ target }) => setRole(target.value)}
      />
    </label>
  );
  return { characters, character, setCharacterId, roleField, startOf };
}
