/*
 * Fills an empty place with a picture or icon, a title and, where given, a description and one
 * action. A picture that fails to load gives way to the icon, so the place isn't left with a
 * broken image. Plain strings get the shared text treatment, while ready-made nodes are shown as
 * they are.
 */
import { type ReactNode, useState } from "react";
import { classNames } from "../class-names";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
import { BoundText } from "./BoundText";
import { Button, type ButtonProps } from "./Button";
import { FailureText } from "./FailureText";
import "./EmptyState.css";

/** Says why there is nothing here, and what to do about it. */
export function EmptyState({
  icon = "target",
  art,
  title,
  description,
  action,
  compact = false,
}: EmptyStateProps) {
  // Without a network, which is when many of these show, the picture may not come.
  const [missingArt, setMissingArt] = useState<EmptyArt>();
  // Given as both width and height, so the browser can reserve the square before the picture
  // loads.
  const artSize = compact ? 88 : 120;
  return (
    <div className={classNames("sv-empty", compact && "sv-empty-compact")}>
      {art && art !== missingArt ? (
        <img
          className="sv-empty-art"
          src={`/empty/${art}.webp`}
          alt=""
          aria-hidden="true"
          width={artSize}
          height={artSize}
          loading="lazy"
          decoding="async"
          draggable={false}
          onError={() => setMissingArt(art)}
        />
      ) : (
        <span className="sv-empty-icon">
          <Icon name={icon} size={26} />
        </span>
      )}
      <b>
        <BoundText text={title} />
      </b>
      {description && (
        <p>
          {typeof description === "string" ? <FailureText bound text={description} /> : description}
        </p>
      )}
      {action && (
        <Button variant="secondary" size={action.size ?? "sm"} onClick={action.onClick}>
          {action.label}
        </Button>
      )}
    </div>
  );
}

/**
 * Each name is also a file name under `/empty/`, so a new one needs its picture there.
 */
type EmptyArt =
  | "offline"
  | "notifications"
  | "history"
  | "courses"
  | "search"
  | "podcasts"
  | "favorites"
  | "mic"
  | "error";

export interface EmptyStateProps {
  icon?: IconName;
  art?: EmptyArt;
  title: ReactNode;
  description?: ReactNode;
  /**
   * Without a `size` the button is "sm", not the button's own default "md".
   */
  action?: { label: string; onClick: () => void; size?: ButtonProps["size"] };
  compact?: boolean;
}
