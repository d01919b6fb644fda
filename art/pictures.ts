/** All pictures. A picture's own line is in the folder `pictures`, in the file of its family. */
import { icon, type Picture } from "./canvases";
import { awards } from "./pictures/awards";
import { brand } from "./pictures/brand";
import { covers } from "./pictures/covers";
import { dialogs } from "./pictures/dialogs";
import { diction } from "./pictures/diction";
import { icons } from "./pictures/icons";
import { mascots } from "./pictures/mascots";
import { menu } from "./pictures/menu";
import { moments } from "./pictures/moments";
import { people } from "./pictures/people";
import { ranks } from "./pictures/ranks";
import { result } from "./pictures/result";
import { scenes } from "./pictures/scenes";
import { start } from "./pictures/start";
import { states } from "./pictures/states";
import { steps } from "./pictures/steps";
import { stories } from "./pictures/stories";
import { trainers } from "./pictures/trainers";
import { voice } from "./pictures/voice";

/**
 * A family is drawn only if it is both imported and listed here. The order of the list is the
 * order in which the names enter the map; it decides nothing else, because a name may occur in
 * only one family.
 */
const FAMILIES = [
  awards,
  brand,
  covers,
  dialogs,
  diction,
  icons,
  mascots,
  menu,
  moments,
  people,
  ranks,
  result,
  scenes,
  start,
  states,
  steps,
  stories,
  trainers,
  voice,
];

/**
 * Filled once by the loop below while the module loads, so importers find it complete. A picture
 * in layers takes a single entry under its own name, and its layers are reached through that
 * entry.
 */
export const PICTURES = new Map<string, Picture>();
// Flattens the families into pairs of name and picture. Names within one family are already unique
// by now, since an object keeps one value per key, so the check below is about names that two
// families share.
for (const [name, picture] of FAMILIES.flatMap((family) => Object.entries(family))) {
  // Setting a name twice would silently replace the first picture. Throwing stops the import
  // instead, and with it everything that needs the map, and the message gives the name to look
  // for.
  if (PICTURES.has(name)) throw new Error(`${name} is drawn twice`);
  // A family may give bare markup, as for a simple icon made of two boxes, and that gets its
  // canvas here. Pictures that already come from a canvas helper, such as covers, awards or
  // layers, are objects and go in as they are.
  PICTURES.set(name, typeof picture === "string" ? icon(picture) : picture);
}
