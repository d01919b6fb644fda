export interface StatHeroProps {
  value?: number | null;
  /** What the value counts: "из 3". */
  of?: string | null;
  caption?: string | null;
  /** Becomes the page's heading when the frame's `headingInHero` is on. */
  verdict?: string | null;
  meta?: string | null;
  /** A picture's path, shown when there is no value. */
  art?: string;
  animate?: boolean;
}

/** For results that are a count, not a score. */
export function StatHero({ value, of, caption, verdict, meta }: StatHeroProps) {
  return (
    <div>
      <b>{value}</b> {of} {caption} {verdict} {meta}
    </div>
  );
}
