import { box, type Colour, disc, line, on, shape } from "../shapes";
import { OUTLINE } from "../songbird";
import { WRITING } from "./paper";

/** A head and shoulders: whoever it may be. */
export const person = (ink: Colour = "wine") =>
  shape("M12 90C12 68 26 56 50 56 74 56 88 68 88 90Q88 92 86 92H14Q12 92 12 90Z", ink) +
  disc(50, 32, 21, "gold");
/** A head from the side, for what happens in it. */
export const profile = () =>
  shape(
    "M60 92V78Q78 80 78 68L77 60 84 56Q86 54 84 51L77 40C78 18 62 8 44 8 24 8 12 22 12 40 12 56 22 62 24 72V92Z",
  );
export const nametag = (ink: Colour = "wine") =>
  box(40, 10, 20, 18, 6, "gold") +
  box(10, 22, 80, 66, 11, "paper") +
  shape("M10 40V33Q10 22 21 22H79Q90 22 90 33V40Z", ink) +
  on(person(ink), 32, 64, 0.34) +
  line("M56 56H78M56 70H70", WRITING, 6);

/** An open hand, palm up. */
export const hand = () =>
  shape(
    "M18 60C28 51 39 52 47 59H65C74 59 74 71 65 71H54L71 67 85 57C93 51 100 60 94 67L72 85C67 89 62 90 57 90H18Z",
    "gold",
  ) +
  line("M50 71H64", "#a9742a", 3) +
  box(5, 54, 17, 40, 6);
/** The left hand of two that shake, and the right one that lies over it. */
export const leftHand = () =>
  shape("M14 40C30 33 46 35 58 42 68 48 68 60 60 66L52 71C40 77 26 74 14 69Z", "gold") +
  box(3, 34, 16, 41, 6, "wine");
export const rightHand = () =>
  shape(
    "M86 40C72 33 58 33 48 40L36 49C30 54 35 62 43 59 37 64 43 71 50 67 47 73 54 78 60 73L66 70C72 73 80 72 86 69Z",
    "gold",
  ) +
  line("M44 59 52 53M51 67 58 61", "#a9742a", 2.6) +
  box(81, 34, 16, 41, 6, "blue");
export const handshake = () => leftHand() + rightHand();

/** The brand's mark: the songbird's outline in one colour. */
export const outline = (ink: Colour = "#ffffff") =>
  `<path transform="translate(9 7) scale(.86)" fill="${ink}" d="${OUTLINE}"/>`;
