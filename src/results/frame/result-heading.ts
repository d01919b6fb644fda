import { createContext, type RefCallback, useContext } from "react";

/** Inside a frame whose hero shows the heading itself: makes an element that heading. */
export const ResultHeadingContext = createContext<RefCallback<HTMLElement> | null>(null);
export const useResultHeadingRef = () => useContext(ResultHeadingContext);
