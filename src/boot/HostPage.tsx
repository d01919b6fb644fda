import { getHostKind, type HostKind } from "../core/host/kind";

const HOST_NAMES: Record<HostKind, string> = {
  native: "Телефон",
  telegram: "Telegram",
  web: "Браузер",
};

/** Says where the page runs, until the first room of the house stands. */
export function HostPage() {
  return (
    <main style={{ color: "#fff8ec", padding: 20 }}>
      <h1>Sanvel</h1>
      <p>{HOST_NAMES[getHostKind()]}</p>
    </main>
  );
}
