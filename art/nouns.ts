/**
 * The nouns of the pictures: things on a canvas of 100 units, clear from 14 pixels up. Most take the
 * ink of their main part, and they combine: `page() + on(tick(), 68, 70, 0.5)`.
 */
export * from "./nouns/honours";
export * from "./nouns/light";
export * from "./nouns/measure";
export * from "./nouns/paper";
export * from "./nouns/people";
export * from "./nouns/places";
export * from "./nouns/signs";
export * from "./nouns/things";
export * from "./nouns/voice";
