import { version } from "../../package.json";

export const APP_VERSION: string = version;

let buildId: string | undefined;

/** The build's name, which it leaves in the page; "dev" when nobody built the page. */
export function readBuildId(): string {
  buildId ??= findBuildId() ?? "dev";
  return buildId;
}

/** "0.5.170+4f2a91c" */
export const buildVersionString = () => `${APP_VERSION}+${readBuildId()}`;

function findBuildId(): string | undefined {
  try {
    const meta = document.querySelector<HTMLMetaElement>('meta[name="sanvel-build"]');
    return meta?.content.trim().match(/^[a-z0-9]{1,40}$/i)?.[0];
  } catch {
    return undefined;
  }
}
