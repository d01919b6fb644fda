/*
 * Picks a photo address for the profile and draws the avatar that uses it. `passportPhotoUrl`
 * prefers the address it is given and turns to the messenger's user data otherwise;
 * `PassportAvatar` keeps the letter in place while the image loads or after it fails.
 */
import { type ReactNode, useState } from "react";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";
import { classNames } from "../../ui/class-names";
import "./PassportAvatar.css";

/**
 * The whole trimmed string has to be an https address without spaces, quotes or angle brackets;
 * anything else gives `undefined`.
 */
function messengerPhotoUrl(): string | undefined {
  const url: unknown = telegramWebAppUnlessWebSession()?.initDataUnsafe?.user?.photo_url;
  return typeof url === "string" ? /^https:\/\/[^\s"'<>]+$/i.exec(url.trim())?.[0] : undefined;
}

/**
 * An empty or plain http address counts as not given, so the messenger's photo is tried.
 */
export function passportPhotoUrl(given = ""): string | undefined {
  return /^https:\/\//i.test(given.trim()) ? given.trim() : messengerPhotoUrl();
}

interface PassportAvatarProps {
  firstName: string;
  photoUrl?: string;
  badge?: ReactNode;
}

/** The name's first letter, and the photo over it once that has come. */
export function PassportAvatar({ firstName, photoUrl, badge }: PassportAvatarProps) {
  // The outcome is stored with its address, so a new `photoUrl` starts with no stage and an old
  // failure doesn't hide it.
  const [photo, setPhoto] = useState<{ url: string; stage: "loaded" | "failed" }>();
  const stage = photo?.url === photoUrl ? photo?.stage : undefined;
  // The default applies to an empty name, which has no first character to take.
  const [initial = "S"] = firstName;
  return (
    <span
      className={classNames("sv-avatar-mark", stage === "loaded" && "has-photo")}
      aria-hidden="true"
    >
      <b>{initial.toUpperCase()}</b>
      {photoUrl && stage !== "failed" && (
        <img
          key={photoUrl}
          src={photoUrl}
          alt=""
          width={56}
          height={56}
          referrerPolicy="no-referrer"
          decoding="async"
          onLoad={() => setPhoto({ url: photoUrl, stage: "loaded" })}
          onError={() => setPhoto({ url: photoUrl, stage: "failed" })}
        />
      )}
      {badge && <span className="sv-avatar-mark__badge">{badge}</span>}
    </span>
  );
}
