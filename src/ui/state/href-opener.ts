import { createContext, useContext } from "react";

/** Follows a link inside the app ("trainer", "courses:rhetoric") or out of it. The root provides it. */
export const HrefOpenerContext = createContext<(href: string) => void>(() => {});

export const useHrefOpener = () => useContext(HrefOpenerContext);
