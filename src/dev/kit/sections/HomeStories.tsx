/*
 * Shows the story rail and opens the viewer on whole highlights or on altered stories. Stories
 * come from the server's content file and are grouped once at load. A rail item puts its highlight
 * in state, while a button puts a name from KINDS there; both are turned into viewer props.
 */
import { useState } from "react";
import content from "../../../../server/content/stories.json";
import type { Story } from "../../../api/home/home";
import { StoryViewer, type StoryViewerProps } from "../../../home/StoryViewer";
import { groupStoryHighlights, type StoryHighlight } from "../../../home/stories/highlights";
import { StoryHighlightsRail, YearRailSkeleton } from "../../../home/stories/StoryHighlightsRail";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";

const HIGHLIGHTS = groupStoryHighlights(content.stories, { includeXp: true });
const storiesOf = (sectionKey: string) =>
  HIGHLIGHTS.find((highlight) => highlight.sectionKey === sectionKey)?.stories ?? [];
const [first] = storiesOf("news");
/**
 * Copies the first news story with some fields replaced, leaving the loaded one as it was. With no
 * news it returns no slides, which also discards the text built from first?.body below.
 */
const changed = (change: Partial<Story>): Story[] => (first ? [{ ...first, ...change }] : []);

/**
 * slides is required and the rest optional, because an entry is spread into StoryViewer; the
 * handlers come after the spread and win.
 */
const KINDS: Record<string, Partial<StoryViewerProps> & { slides: Story[] }> = {
  "Первый визит": { slides: storiesOf("guide"), introMode: true, introFinishLabel: "На главную" },
  "Картинки нет": { slides: changed({ imageUrl: "/nothing.png" }) },
  "Длинный текст": { slides: changed({ body: `${first?.body}\n`.repeat(9) }) },
  "Старый текст": { slides: changed({ title: "Подключайте 🤖 AI", href: null, ctaLabel: null }) },
};

function Stories() {
  const [opened, setOpened] = useState<string | StoryHighlight>();
  // A string is a key of KINDS, an object is a highlight, and undefined keeps the viewer closed.
  const viewer = typeof opened === "string" ? KINDS[opened] : opened && { slides: opened.stories };
  const close = () => setOpened(undefined);
  return (
    <>
      <StoryHighlightsRail
        highlights={HIGHLIGHTS}
        loading={false}
        onSelect={setOpened}
        leading={<YearRailSkeleton />}
      />
      <StoryHighlightsRail title="Загрузка" highlights={[]} loading onSelect={setOpened} />
      <div className="kit-line">
        {Object.keys(KINDS).map((name) => (
          <Button key={name} variant="secondary" onClick={() => setOpened(name)}>
            {name}
          </Button>
        ))}
      </div>
      {viewer && (
        <StoryViewer {...viewer} onClose={close} onNavigate={close} onMarkSeen={() => {}} />
      )}
    </>
  );
}

export default {
  group: "Поверх экрана",
  title: "Истории на главной",
  content: <Stories />,
} satisfies KitSection;
