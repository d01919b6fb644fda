import type { CourseShape } from "../../api/schemas/question-pictures";

/** A place in a picture, in parts of its width and height. */
export interface CoursePoint {
  x: number;
  y: number;
}

/** Whether a place lies in a shape, its edge included. */
export function courseShapeContains(point: CoursePoint, shape: CourseShape): boolean {
  const { x, y } = point;
  if (!Number.isFinite(x) || !Number.isFinite(y)) return false;
  switch (shape.kind) {
    case "rect":
      return (
        x >= shape.x && x <= shape.x + shape.width && y >= shape.y && y <= shape.y + shape.height
      );
    case "circle":
      return (x - shape.x) ** 2 + (y - shape.y) ** 2 <= shape.radius ** 2 + 1e-12;
    case "polygon":
      return isInPolygon(point, shape.points);
  }
}

/** How far from an edge a point still lies on it. */
const NEAR = 1e-10;

/** Inside is what a line to the right leaves through an odd number of edges. */
function isInPolygon({ x, y }: CoursePoint, corners: CoursePoint[]): boolean {
  let isInside = false;
  for (const [index, to] of corners.entries()) {
    const from = corners.at(index - 1) ?? to;
    const cross = (x - to.x) * (from.y - to.y) - (y - to.y) * (from.x - to.x);
    const isBeside =
      x >= Math.min(to.x, from.x) - NEAR &&
      x <= Math.max(to.x, from.x) + NEAR &&
      y >= Math.min(to.y, from.y) - NEAR &&
      y <= Math.max(to.y, from.y) + NEAR;
    if (Math.abs(cross) <= NEAR && isBeside) return true;

    const isCrossed = to.y > y !== from.y > y;
    if (isCrossed && x < to.x + ((y - to.y) * (from.x - to.x)) / (from.y - to.y)) {
      isInside = !isInside;
    }
  }
  return isInside;
}

type Box = Pick<DOMRectReadOnly, "left" | "top" | "width" | "height">;

/** Where a press on the board falls in its picture; null beside it. */
export function courseBoardPoint(board: Box, left: number, top: number): CoursePoint | null {
  if (!(board.width > 0 && board.height > 0)) return null;
  const x = (left - board.left) / board.width;
  const y = (top - board.top) / board.height;
  return x >= 0 && x <= 1 && y >= 0 && y <= 1 ? { x, y } : null;
}

/** A place in the shape that stands for all of it. */
export function courseShapeAnchor(shape: CourseShape): CoursePoint {
  switch (shape.kind) {
    case "rect":
      return { x: shape.x + shape.width / 2, y: shape.y + shape.height / 2 };
    case "circle":
      return { x: shape.x, y: shape.y };
    case "polygon":
      return shape.points[0] ?? { x: 0.5, y: 0.5 };
  }
}

const percent = (part: number) => `${part * 100}%`;

/** On a board that isn't square a circle is an ellipse, as it is for `courseShapeContains`. */
export function courseShapeBoxStyle(shape: Exclude<CourseShape, { kind: "polygon" }>) {
  if (shape.kind === "rect") {
    const { x, y, width, height } = shape;
    return {
      left: percent(x),
      top: percent(y),
      width: percent(width),
      height: percent(height),
    };
  }
  const { x, y, radius } = shape;
  const size = percent(radius * 2);
  return {
    left: percent(x - radius),
    top: percent(y - radius),
    width: size,
    height: size,
    borderRadius: "50%",
  };
}
