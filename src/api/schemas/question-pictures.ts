import { asRecord, listOf, trimmedValue, withoutAbsent } from "../readers";

/* Questions about a picture: where things belong in it, or where something is. */

/** Where a picture, sound or film can be had; null when it can't. */
export type FindUrl<Url> = (url: unknown, assetId: unknown) => Url | null;

/** A place in a picture, in parts of its width and height: 0,0 is its top left, 1,1 its bottom right. */
export type CourseShape =
  | { kind: "rect"; x: number; y: number; width: number; height: number }
  | { kind: "circle"; x: number; y: number; radius: number }
  | { kind: "polygon"; points: { x: number; y: number }[] };

export type CourseDragObject<Url = string> =
  | { id: string; kind: "text"; label: string }
  | { id: string; kind: "image"; imageUrl: Url; imageAssetId?: string; alt: string };

interface CourseDropZone {
  id: string;
  label: string;
  shape: CourseShape;
  correctObjectIds: string[];
}

interface CourseHotspot {
  id: string;
  label: string;
  shape: CourseShape;
}

export type PictureTask<Url> = { background: { url: Url; assetId?: string } } & (
  | { type: "drag_drop"; dragObjects: CourseDragObject<Url>[]; dropZones: CourseDropZone[] }
  /** Any of the places is right. */
  | { type: "hotspot"; hotspots: CourseHotspot[] }
);

type Raw = Record<string, unknown>;

export const haveOwnIds = (rows: { id: string }[]) =>
  new Set(rows.map(({ id }) => id)).size === rows.length;

/** What can be the name of a field, whatever it says. */
function safeId(value: unknown): string | undefined {
  const id = trimmedValue(value) ?? "";
  const isReserved = ["__proto__", "prototype", "constructor"].includes(id);
  return /^[a-z\d][\w.:-]{0,63}$/i.test(id) && !isReserved ? id : undefined;
}

function shortLabel(value: unknown): string | undefined {
  const label = trimmedValue(value);
  return label && label.length <= 500 ? label : undefined;
}

/** All rows, 1 to 64 of them, or none when any is broken. */
function readEvery<Row extends { id: string }>(
  value: unknown,
  read: (item: Raw) => Row | "" | false | null | undefined,
): Row[] | null {
  const rows = listOf(value, (item) => read(asRecord(item)) || null);
  const isWhole = Array.isArray(value) && rows.length === value.length;
  return isWhole && rows.length >= 1 && rows.length <= 64 && haveOwnIds(rows) ? rows : null;
}

export function readPictureTask<Url>(
  type: "drag_drop" | "hotspot",
  raw: Raw,
  findUrl: FindUrl<Url>,
): PictureTask<Url> | null {
  const { url, assetId } = asRecord(raw.background);
  const found = findUrl(url, assetId);
  if (found === null) return null;
  const background = withoutAbsent({ url: found, assetId: safeId(assetId) });

  if (type === "hotspot") {
    const hotspots = readEvery(raw.hotspots, (area) => {
      const id = safeId(area.id);
      const label = shortLabel(area.label);
      const shape = readCourseShape(area.shape);
      return id && label && shape && { id, label, shape };
    });
    return hotspots && { type, background, hotspots };
  }

  const dragObjects = readEvery(raw.dragObjects, (object) => readDragObject(object, findUrl));
  const dropZones = readEvery(raw.dropZones, readDropZone);
  if (!dragObjects || !dropZones) return null;
  // Everything has exactly one place.
  const placed = dropZones.flatMap(({ correctObjectIds }) => correctObjectIds).sort();
  const objects = dragObjects.map(({ id }) => id).sort();
  const isWhole = placed.length === objects.length && placed.every((id, at) => id === objects[at]);
  return isWhole ? { type, background, dragObjects, dropZones } : null;
}

function readDragObject<Url>(
  object: Raw,
  findUrl: FindUrl<Url>,
): CourseDragObject<Url> | "" | null | undefined {
  const { kind } = object;
  const id = safeId(object.id);
  if (kind === "text") {
    const label = shortLabel(object.label);
    return id && label && { id, kind, label };
  }
  const imageUrl = findUrl(object.imageUrl, object.imageAssetId);
  const alt = shortLabel(object.alt);
  if (kind !== "image" || !id || !alt || imageUrl === null) return null;
  return withoutAbsent({ id, kind, imageUrl, imageAssetId: safeId(object.imageAssetId), alt });
}

function readDropZone(zone: Raw): CourseDropZone | "" | false | null | undefined {
  const id = safeId(zone.id);
  const label = shortLabel(zone.label);
  const shape = readCourseShape(zone.shape);
  const ids = zone.correctObjectIds;
  const correctObjectIds = listOf(ids, safeId);
  const areWhole =
    correctObjectIds.length > 0 && correctObjectIds.length === (ids as unknown[]).length;
  return (
    id &&
    label &&
    shape &&
    shape.kind !== "polygon" &&
    areWhole && { id, label, shape, correctObjectIds }
  );
}

const isPart = (value: unknown): value is number =>
  typeof value === "number" && value >= 0 && value <= 1;

/** The smallest area that a finger could still be meant to find. */
const LEAST_AREA = 1e-8;

/** Null for what isn't wholly in the picture. */
function readCourseShape(value: unknown): CourseShape | null {
  const { kind, x, y, width, height, radius, points } = asRecord(value);
  if (kind === "polygon") return readPolygon(points);
  if (!isPart(x) || !isPart(y)) return null;
  if (kind === "rect" && isPart(width) && isPart(height)) {
    const fits = width > 0 && height > 0 && x + width <= 1 && y + height <= 1;
    return fits ? { kind, x, y, width, height } : null;
  }
  if (kind === "circle" && isPart(radius)) {
    const fits = radius <= Math.min(x, y) && Math.max(x, y) + radius <= 1;
    return radius > 0 && fits ? { kind, x, y, radius } : null;
  }
  return null;
}

function readPolygon(value: unknown): CourseShape | null {
  if (!Array.isArray(value) || value.length < 3 || value.length > 64) return null;
  const points = value.flatMap((point) => {
    const { x, y } = asRecord(point);
    return isPart(x) && isPart(y) ? [{ x, y }] : [];
  });
  const isWhole = points.length === value.length && areaOf(points) > LEAST_AREA;
  return isWhole ? { kind: "polygon", points } : null;
}

/** By the shoelace formula. */
function areaOf(points: { x: number; y: number }[]): number {
  const sum = points.reduce((total, { x, y }, index) => {
    const next = points[(index + 1) % points.length] ?? { x, y };
    return total + x * next.y - next.x * y;
  }, 0);
  return Math.abs(sum) / 2;
}
