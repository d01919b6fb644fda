import { type ComponentProps, useImperativeHandle, useLayoutEffect, useRef } from "react";

/** A text area as high as its text, within its style's `min-height` and `max-height`. */
export function GrowingField({ ref, ...props }: ComponentProps<"textarea"> & { value: string }) {
  const field = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(ref, () => field.current as HTMLTextAreaElement, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the text is measured where it is drawn.
  useLayoutEffect(() => {
    const area = field.current;
    if (!area) return;
    area.style.height = "auto";
    area.style.height = `${area.scrollHeight + area.offsetHeight - area.clientHeight}px`;
  }, [props.value]);

  return <textarea ref={field} rows={1} {...props} />;
}
