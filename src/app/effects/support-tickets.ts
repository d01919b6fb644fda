import type { Root } from "../root/root";

export async function refreshSupportTickets(
  _root: Root,
  _: { force?: boolean } = {},
): Promise<void> {}
