/*
 * Sets the launch mark before the name, for cards without a way back.
 */
import { LaunchMark } from "../../../ui/boot/LaunchMark";

export const Wordmark = () => (
  <span className="sv-web-sign-in__wordmark">
    <LaunchMark fill={1} />
    Sanvel
  </span>
);
