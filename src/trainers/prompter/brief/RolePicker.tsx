/*
 * Lets the user pick a role and one of its ready-written scenes to read aloud. The random button,
 * the role chips and the scene chips all go through one choose function, which reports the result
 * through onChange. Nothing is kept here: the pressed chips and the scene card follow from the
 * chosen prop.
 */
import { hapticImpact } from "../../../core/bridge/haptics";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { LockLabel } from "../../levels/LockLabel";
import { LEVEL_GROWS_HINT } from "../../levels/locks";
import {
  openScenes,
  pickOtherRole,
  pickRandomScene,
  type RoleScene,
  SPEECH_ROLES,
  type SpeechRole,
  sceneMinLevel,
  sceneOpen,
} from "../texts/roles";
import type { ChangeSource } from "../texts/source";

/**
 * A whole number from 0 to count - 1: with a count of 3, a draw of 0.5 gives 1.
 */
const random = (count: number) => Math.floor(Math.random() * count);

/**
 * chosen must hold the very objects from SPEECH_ROLES, since the pressed state is compared by
 * identity; a copy would leave every chip unpressed. While it is null, no scene card is shown.
 */
interface RolePickerProps {
  chosen: RoleScene | null;
  gateLevel: number | null;
  onChange: ChangeSource;
}

export function RolePicker({ chosen, gateLevel, onChange }: RolePickerProps) {
  // Gives the haptic itself, which is why the random button has its own turned off.
  function choose(role: SpeechRole | undefined, haptic: "light" | "medium", sceneId?: string) {
    if (!role) return;
    hapticImpact(haptic);
    // A scene that was clicked wins; otherwise one is drawn from the scenes open at this level,
    // and null is reported when the draw gives none.
    const roleTopicId =
      sceneId ?? pickRandomScene(openScenes(role, gateLevel), random, null)?.id ?? null;
    // Role and scene go in one change, so the source never pairs a new role with the former role's
    // scene.
    onChange({ roleId: role.id, roleTopicId });
  }

  return (
    <section className="sv-speech-stack" aria-label="Роль">
      <h2 className="sv-heading">Сыграйте в роли…</h2>
      <p className="sv-small">Текст уже написан. Ваша работа — голосом: темп, паузы, ударения.</p>
      <div>
        <Button
          variant="quiet"
          size="sm"
          icon="rotate"
          haptic={false}
          onClick={() => choose(pickOtherRole(random, chosen?.role.id ?? null), "medium")}
        >
          Случайная роль
        </Button>
      </div>
      <div className="sv-speech-chips">
        {SPEECH_ROLES.map((role) => (
          <button
            key={role.id}
            type="button"
            className="sv-filter"
            aria-pressed={role === chosen?.role}
            onClick={() => choose(role, "light")}
          >
            {role.title}
          </button>
        ))}
      </div>
      {chosen && (
        <Card tone="raised" className="sv-speech-stack">
          <p className="sv-eyebrow">{chosen.role.setting}</p>
          <div className="sv-speech-chips">
            {chosen.role.scenes.map((scene) => {
              // A closed scene stays visible but disabled, with the level it needs; one closed
              // scene is enough for the hint below the chips.
              const isOpen = sceneOpen(chosen.role, scene, gateLevel);
              return (
                <button
                  key={scene.id}
                  type="button"
                  className="sv-filter"
                  disabled={!isOpen}
                  aria-pressed={scene === chosen.scene}
                  onClick={() => choose(chosen.role, "light", scene.id)}
                >
                  {scene.title}
                  {!isOpen && <LockLabel minLevel={sceneMinLevel(chosen.role, scene)} />}
                </button>
              );
            })}
          </div>
          {chosen.role.scenes.some((scene) => !sceneOpen(chosen.role, scene, gateLevel)) && (
            <p className="sv-small">{LEVEL_GROWS_HINT}</p>
          )}
          <p className="sv-speech-text">{chosen.scene.text}</p>
        </Card>
      )}
    </section>
  );
}
