/*
 * Holds the texts and the address of the news channel and opens it from several places.
 * openNewsChannel records the click before it leaves the app, and both the event and the link's
 * label carry the source, such as "news_channel_profile".
 */
import { MESSENGER_LINK_DOMAINS } from "../core/domains";
import { track } from "../core/telemetry/queue";
import { openOutsideLink } from "../ui/links";

/* The product's news channel in the messenger: home invites to it once, the settings always do. */

const CHANNEL_URL: string =
  import.meta.env.VITE_NEWS_CHANNEL_URL || `https://${MESSENGER_LINK_DOMAINS[0]}/sanvel_news`;

/**
 * The `Shell` texts leave out the word Telegram that their counterparts have.
 */
export const NEWS_CHANNEL_COPY = {
  row: "Новости Sanvel",
  rowHint: "Новые тренажёры и советы в Telegram",
  rowHintShell: "Новые тренажёры и советы — в нашем канале",
  cardTitle: "Новости Sanvel в Telegram",
  cardTitleShell: "Новости Sanvel",
  cardSub: "Новые тренажёры и советы — в нашем канале",
  subscribe: "Подписаться",
  later: "Не сейчас",
} as const;

export type NewsChannelSource = "home_invite" | "notification_settings" | "profile";

export function openNewsChannel(source: NewsChannelSource): void {
  track("news_channel_click", { source });
  openOutsideLink(CHANNEL_URL, `news_channel_${source}`);
}
