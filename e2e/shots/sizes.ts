/**
 * Gives each project its viewport and touch settings, and the names by which pictures are filed
 * and laid out.
 */
const TOUCH = { isMobile: true, hasTouch: true };

export const SIZES = {
  phone: { viewport: { width: 390, height: 844 }, ...TOUCH },
  small: { viewport: { width: 320, height: 568 }, ...TOUCH },
  wide: { viewport: { width: 1280, height: 800 } },
  /** With the text at 130 %. */
  large: { viewport: { width: 390, height: 844 }, ...TOUCH },
};

export type Size = keyof typeof SIZES;
