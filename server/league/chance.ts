import { createHash } from "node:crypto";

/** Between 0 and 1, and always the same for the same name: what others do mustn't change with a look. */
export const chance = (...name: (string | number)[]): number =>
  createHash("sha256").update(name.join(" ")).digest().readUInt32BE() / 2 ** 32;
