/*
 * Looks up a ready-made outline by its shape name and draws it, with the title bars on or off. The
 * outlines are elements made once, when the module loads, and shared by every section that shows
 * them. They can't take props from a single render, so the `title` flag goes around them in the
 * `SkeletonTitles` context, and `SkeletonTitle` reads it deep inside. What is drawn here is hidden
 * from screen readers; `ScreenSkeleton` puts a spoken label next to it.
 */
import type { ReactNode } from "react";
import {
  SkeletonBar,
  SkeletonBlock,
  SkeletonCardStub,
  SkeletonListRow,
  SkeletonTile,
  SkeletonTitle,
  SkeletonTitles,
} from "./pieces";

/**
 * Each name needs an entry in `SHAPES`: the `Record` type there makes a name without an outline a
 * compile error.
 */
export type SkeletonShape =
  | "home"
  | "practice"
  | "courses"
  | "materials"
  | "profile"
  | "media"
  | "list"
  | "card"
  | "reading"
  | "chart"
  | "screen";

/** The outline of a part of a screen, for inside a `sv-skel`. */
export function SkeletonSection({ shape, title = true }: SkeletonSectionProps) {
  // With `title` false only the shapes that hold a `SkeletonTitle` change: practice, courses,
  // materials and screen. The others look the same either way; the top bar of `home` is a plain
  // bar and stays. An undefined `title`, as `ScreenSkeleton` may pass on, counts as true.
  return (
    <SkeletonTitles value={title}>
      <span className="sv-skel-section" aria-hidden="true">
        {SHAPES[shape]}
      </span>
    </SkeletonTitles>
  );
}

interface SkeletonSectionProps {
  shape: SkeletonShape;
  /** Off where the page shows its own title already. */
  title?: boolean;
}

/**
 * Stands below the component that reads it, which works because the lookup happens at render,
 * after the module has run. Numbers are pixels, and a radius of half the side gives a circle, as
 * with 64 and 32 in `profile`. In `reading` the side blocks take 56 + 56 = 112 and the middle one
 * leaves 136 free, so 24 remain for the space between the three: change one width and the 136 must
 * follow. `media` is a bare span because `SkeletonBlock` demands a height, while here it comes
 * from the ratio: 320 wide gives 180 high.
 */
const SHAPES: Record<SkeletonShape, ReactNode> = {
  home: (
    <>
      <span className="sv-skel-row">
        <span className="sv-skel-col">
          <SkeletonBar width="70%" height={26} />
        </span>
        <SkeletonBlock width={44} height={44} radius={22} />
      </span>
      <span className="sv-skeleton-card">
        <span className="sv-skel-row">
          <SkeletonBlock width={72} height={72} radius={16} />
          <span className="sv-skel-col">
            <SkeletonBar width="40%" height={12} />
            <SkeletonBar width="85%" height={20} />
            <SkeletonBar width="100%" height={30} />
          </span>
        </span>
        <SkeletonBlock height={52} radius={26} />
        <SkeletonBlock height={49} />
      </span>
      <SkeletonBar width="34%" height={18} />
      <span className="sv-skel-row">
        <SkeletonBlock width="46%" height={196} radius={18} tint="diction" />
        <SkeletonBlock width="46%" height={196} radius={18} tint="impromptu" />
        <SkeletonBlock width="46%" height={196} radius={18} tint="speech-analysis" />
      </span>
      <SkeletonBlock height={72} radius={18} />
    </>
  ),
  practice: (
    <>
      <SkeletonTitle lead />
      <SkeletonBlock height={62} radius={18} />
      <span className="sv-skel-grid">
        <SkeletonBlock height={124} radius={18} tint="impromptu" wide />
        <SkeletonBlock height={180} radius={18} tint="diction" />
        <SkeletonBlock height={180} radius={18} tint="speech-analysis" />
        <SkeletonBlock height={180} radius={18} tint="persuasion" />
        <SkeletonBlock height={180} radius={18} tint="speech-structure" />
      </span>
    </>
  ),
  courses: (
    <>
      <SkeletonTitle />
      <SkeletonCardStub />
      <SkeletonCardStub />
    </>
  ),
  materials: (
    <>
      <SkeletonTitle />
      <SkeletonBlock height={48} radius={24} />
      <span className="sv-skel-row">
        <SkeletonBlock width={72} height={34} radius={17} />
        <SkeletonBlock width={96} height={34} radius={17} />
        <SkeletonBlock width={84} height={34} radius={17} />
      </span>
      <span className="sv-skel-grid">
        <SkeletonTile />
        <SkeletonTile />
        <SkeletonTile />
        <SkeletonTile />
      </span>
    </>
  ),
  profile: (
    <>
      <span className="sv-skeleton-card">
        <span className="sv-skel-row">
          <SkeletonBlock width={64} height={64} radius={32} />
          <span className="sv-skel-col">
            <SkeletonBar width="50%" height={20} />
            <SkeletonBar width="70%" height={12} />
          </span>
        </span>
      </span>
      <SkeletonBlock height={64} />
      <SkeletonBlock height={300} radius={20} />
    </>
  ),
  media: <span className="sv-skel-block" style={{ aspectRatio: "16 / 9" }} />,
  list: (
    <>
      <SkeletonListRow />
      <SkeletonListRow />
      <SkeletonListRow />
    </>
  ),
  card: <SkeletonCardStub />,
  reading: (
    <>
      <SkeletonBlock height={260} radius={20} />
      <span className="sv-skel-row">
        <SkeletonBlock width={56} height={44} radius={14} />
        <SkeletonBlock width="calc(100% - 136px)" height={44} radius={14} />
        <SkeletonBlock width={56} height={44} radius={14} />
      </span>
    </>
  ),
  chart: <SkeletonBlock height={160} radius={16} />,
  screen: (
    <>
      <SkeletonTitle lead />
      <SkeletonCardStub />
      <span className="sv-skel-col">
        <SkeletonBar width="100%" height={13} />
        <SkeletonBar width="100%" height={13} />
        <SkeletonBar width="62%" height={13} />
      </span>
    </>
  ),
};
