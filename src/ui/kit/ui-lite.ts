/** Weak devices get the plain look. */
export const isUiLite = (page = globalThis.document): boolean =>
  page?.body?.classList.contains("ui-lite") ?? false;
