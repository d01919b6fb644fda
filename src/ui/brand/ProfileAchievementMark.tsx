import { memo, useState } from "react";
import { classNames } from "../class-names";
import { achievementArtClass, achievementArtPath } from "./achievement-art";
import { isImagePrimed, primeImage } from "./load-ahead";
import "./ProfileAchievementMark.css";

interface ProfileAchievementMarkProps {
  code: string;
  /** As the server gave it. */
  imageUrl?: string | null;
  unlocked: boolean;
  eager?: boolean;
}

/** The picture of an award; one that is still ahead stands in the shade. */
export const ProfileAchievementMark = memo(function ProfileAchievementMark({
  code,
  imageUrl,
  unlocked,
  eager = false,
}: ProfileAchievementMarkProps) {
  const src = achievementArtPath(code, imageUrl);
  return (
    <span
      className={`achievement-art achievement-art--${unlocked ? "earned" : "locked"}`}
      aria-hidden="true"
    >
      <Picture key={src} src={src} letter={code.charAt(0).toUpperCase()} eager={eager} />
      {!unlocked && <span className="achievement-art__lock">?</span>}
    </span>
  );
});

/** Before the award is opened, so that it is there at once. */
export const preloadAchievementArt = (code: string, imageUrl?: string | null) =>
  primeImage(achievementArtPath(code, imageUrl));

function Picture({ src, letter, eager }: { src: string; letter: string; eager: boolean }) {
  const [stage, setStage] = useState<"pending" | "ready" | "failed">(() =>
    isImagePrimed(src) ? "ready" : "pending",
  );
  if (stage === "failed") return <span className="achievement-art__letter">{letter}</span>;

  const classes = classNames(
    "achievement-art__image",
    achievementArtClass(),
    stage === "pending" && "is-pending",
  );
  return (
    <img
      // One from the cache may be complete before anybody listens.
      ref={(image) => {
        if (image?.complete && image.naturalWidth > 0) setStage("ready");
      }}
      className={classes}
      src={src}
      alt=""
      width={140}
      height={140}
      loading={eager ? "eager" : "lazy"}
      decoding="async"
      onLoad={() => setStage("ready")}
      onError={() => setStage("failed")}
    />
  );
}
