import { PRODUCT_DOMAIN } from "../domains";
import { parseUrl } from "../util/parse-url";

/** The API service, and the coach service, which analyses speech. */
export type Service = "api" | "coach";

interface ServiceOrigins {
  /** Where pages of this build find the service: "/" on their own host, "" nowhere. */
  build: string;
  production: string;
  /** Deployments outside the product's domain: the same service, should its domain be out of reach. */
  previews: string[];
  /** Further ways round, for phones only. These may have a path. */
  regional: string[];
  healthPath: string;
}

const settings = import.meta.env;
const listed = (addresses?: string) => addresses?.split(/\s+/).filter(Boolean) ?? [];

export const ORIGINS: Record<Service, ServiceOrigins> = {
  api: {
    build: settings.VITE_API_ORIGIN ?? "/",
    production: `https://api.${PRODUCT_DOMAIN}`,
    previews: listed(settings.VITE_API_PREVIEW_ORIGINS),
    regional: listed(settings.VITE_API_REGIONAL_ORIGINS),
    healthPath: "/live",
  },
  coach: {
    build: settings.VITE_COACH_ORIGIN ?? "/",
    production: `https://coach.${PRODUCT_DOMAIN}`,
    previews: listed(settings.VITE_COACH_PREVIEW_ORIGINS),
    regional: listed(settings.VITE_COACH_REGIONAL_ORIGINS),
    healthPath: "/health",
  },
};

function resolveOrigin(service: Service, url: string): string {
  const origin = url.replace(/\/$/, "");
  const { previews, production } = ORIGINS[service];
  return previews.includes(origin) ? production : origin;
}

const resolveMiniappApiUrl = (url: string) => resolveOrigin("api", url);

/** The API service for messenger and browser; "" is the page's own host. */
export const apiOrigin = () => resolveMiniappApiUrl(ORIGINS.api.build);

/** The phone shell's calls go to a secure address only. */
function resolveNativeApiOrigin(url: string): string {
  const origin = resolveMiniappApiUrl(url);
  if (!isSecureOrigin(origin)) throw new Error("UNCONFIGURED");
  return origin;
}

/** Where a service is asked first. */
export function primaryOrigin(service: Service, isNative: boolean): string {
  const { build, production } = ORIGINS[service];
  return isNative ? resolveNativeApiOrigin(production) : resolveOrigin(service, build);
}

/** Whether calls, and with them somebody's token, may go to an address that the server named. */
export const isAllowedOrigin = (service: Service, origin: string) =>
  isOnProductDomain(origin) || ORIGINS[service].previews.includes(origin);

export function isOnProductDomain(origin: string): boolean {
  const { host } = parseUrl(origin) ?? {};
  return isSecureOrigin(origin) && `.${host}`.endsWith(`.${PRODUCT_DOMAIN}`);
}

/** "https://" and a host, with no path, login or final slash. */
function isSecureOrigin(text: string): boolean {
  const address = parseUrl(text);
  return address?.protocol === "https:" && address.origin === text;
}
