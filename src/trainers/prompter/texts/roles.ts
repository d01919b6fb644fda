/*
 * Finds roles and their scenes in the bundled data, tells which scenes a level opens and picks
 * among them at random. The level of a scene is its place in its role, so the order in the data is
 * a rule and not just a matter of display.
 */
import { isUnlockedAtLevel } from "../../framework/entry/library";
import speeches from "./speeches.json" with { type: "json" };

export interface SpeechScene {
  id: string;
  title: string;
  text: string;
}

export interface SpeechRole {
  id: string;
  title: string;
  setting: string;
  scenes: readonly SpeechScene[];
}

export interface RoleScene {
  role: SpeechRole;
  scene: SpeechScene;
}

export const SPEECH_ROLES: readonly SpeechRole[] = speeches;

const findRole = (id: string | null) => SPEECH_ROLES.find((role) => role.id === id);

/**
 * The scene is looked up only within its role: a scene id from another role gives null, as does a
 * missing id.
 */
export function findRoleScene(roleId: string | null, sceneId: string | null): RoleScene | null {
  const role = findRole(roleId);
  const scene = role?.scenes.find(({ id }) => id === sceneId);
  return role && scene ? { role, scene } : null;
}

/** The server knows a scene by this title. */
export const roleSceneTitle = ({ role, scene }: RoleScene) => `${role.title}: ${scene.title}`;

/**
 * The third scene has index 2 and needs level 3. A scene that isn't in the role has index −1, and
 * the sum of 0 is raised to 1.
 */
export const sceneMinLevel = (role: SpeechRole, scene: SpeechScene) =>
  Math.max(1, role.scenes.findIndex(({ id }) => id === scene.id) + 1);

export const sceneOpen = (role: SpeechRole, scene: SpeechScene, gateLevel: number | null) =>
  isUnlockedAtLevel({ minLevel: sceneMinLevel(role, scene) }, gateLevel);

export const openScenes = (role: SpeechRole, gateLevel: number | null): SpeechRole => ({
  ...role,
  scenes: role.scenes.filter((scene) => sceneOpen(role, scene, gateLevel)),
});

/** Answers a whole number below `count`. */
type Random = (count: number) => number;

function pickOther<Item extends { id: string }>(
  items: readonly Item[],
  random: Random,
  excludedId: string | null,
): Item | undefined {
  const others = items.filter(({ id }) => id !== excludedId);
  // A sole item is picked again although it is excluded; an empty list gives undefined.
  const pool = others.length > 0 ? others : items;
  return pool[random(pool.length)];
}

export const pickOtherRole = (random: Random, currentRoleId: string | null) =>
  pickOther(SPEECH_ROLES, random, currentRoleId);

export const pickRandomScene = (role: SpeechRole, random: Random, excludedSceneId: string | null) =>
  pickOther(role.scenes, random, excludedSceneId);
