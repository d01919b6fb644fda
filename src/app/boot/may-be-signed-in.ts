import { isOutsideTelegramBrowser } from "../../core/host/plain-browser";
import { getStoredAccessToken } from "../../core/session/access-token";
import { hasDataOwner } from "../../core/session/data-owner";
import { isKnownToSite } from "../../shell/web/asked-ahead";

/** False in a browser that nobody has signed in with: the site's door comes next, and needs little. */
export const mayBeSignedIn = () =>
  !isOutsideTelegramBrowser() ||
  getStoredAccessToken() !== null ||
  hasDataOwner() ||
  isKnownToSite();
