/*
 * Builds things that shine, and a cloud, from fixed outlines. Later layers cover earlier ones,
 * which is why the flame's gold core comes second. The halo refers to its gradient by name, so a
 * picture with it must also carry what definitionsFor returns.
 */
import { around, box, type Colour, disc, line, rounded, shape } from "../shapes";

/** Light that fades out. It lies behind what glows. */
export const halo = () => '<circle cx="50" cy="50" r="50" fill="url(#halo)"/>';
export const spark = () =>
  shape(
    "M50 8C54 37.4 62.6 46 92 50 62.6 54 54 62.6 50 92 46 62.6 37.4 54 8 50 37.4 46 46 37.4 50 8Z",
    "gold",
  );

export const sun = () => {
  // Rays run from radius 32 to 41, clear of the disc's edge at 21, and are joined into one path.
  const rays = Array.from(
    { length: 8 },
    (_, ray) => `M${around(50, 50, 32, ray * 45)}L${around(50, 50, 41, ray * 45)}`,
  );
  return disc(50, 50, 21, "gold") + line(rays.join(""), "gold", 8);
};
export const moon = (ink: Colour = "gold") =>
  shape("M60 13A38 38 0 1 0 88 62 32 32 0 0 1 60 13Z", ink);
export const cloud = () =>
  shape("M28 76A19 19 0 0 1 25 38 26 26 0 0 1 74 40 18 18 0 0 1 76 76Z", "paper");
export const bolt = (ink: Colour = "gold") =>
  rounded(["58 14", "26 56", "46 56", "40 86", "74 42", "54 42"], ink, 6);
export const flame = () =>
  shape(
    "M53 6C57 25 82 38 82 62A32 32 0 0 1 18 62C18 47 26 39 32 28 34 38 38 42 42 42 46 30 44 18 53 6Z",
    "#c8552f",
  ) + shape("M51 46C54 56 66 62 66 74A16 16 0 0 1 34 74C34 62 46 58 51 46Z", "gold");

/**
 * The state changes the glass and the filament together; the two plum rings stay as they are.
 */
export const bulb = (isLit = true) =>
  shape(
    "M50 10A29 29 0 0 1 66 63Q63 66 63 70H37Q37 66 34 63A29 29 0 0 1 50 10Z",
    isLit ? "gold" : "paper",
  ) +
  box(37, 73, 26, 8, 4, "plum") +
  box(41, 83, 18, 8, 4, "plum") +
  line("M42 42 47 50 53 42 58 50", isLit ? "#fffaf0" : "#cbb7a4", 4);
