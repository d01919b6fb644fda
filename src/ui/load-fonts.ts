/**
 * Our letters are larger than the rest of the first screen together, so they come after it. Until then
 * the phone's own stand in for them, with the same widths (see `font-stand-ins.css`).
 */
export const loadFonts = () => void import("./fonts.css").catch(() => {});
