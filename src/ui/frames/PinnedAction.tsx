import { type ComponentProps, useLayoutEffect, useRef } from "react";
import { measureStickyAction } from "../../core/viewport/layout";
import { classNames } from "../class-names";
import "../patterns/StickyAction.css";

/** The page keeps as much room free at its end as the action takes, whatever grows in it. */
export function PinnedAction({ className, ...rest }: Omit<ComponentProps<"div">, "ref">) {
  const area = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    measureStickyAction();
    if (!area.current || typeof ResizeObserver === "undefined") return undefined;
    const observer = new ResizeObserver(measureStickyAction);
    observer.observe(area.current);
    return () => observer.disconnect();
  }, []);

  return <div ref={area} className={classNames("sv-sticky-action", className)} {...rest} />;
}
