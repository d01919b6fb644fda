/*
 * Shows the topics to choose from in the shared library view, combining the trainer's own list
 * with the entry statistics. Going back returns to the choice of experience with the current
 * topic's id, or leaves the trainer if no such handler was given.
 */
import { EntryLibraryView } from "../../framework/entry/EntryLibraryView";
import { buildEntryLibrary } from "../../framework/entry/library";
import { useEntryStats } from "../../framework/entry/stats";
import { libraryOf } from "../entry/library";
import { ExperienceSwitch } from "./ExperienceSwitch";
import type { ImpromptuScreenModel } from "./use-screen";

/** Practice begins with its topics. */
export function TopicLibrary({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, session } = screen;
  const { stats } = useEntryStats("trainer", props.accessToken, true);
  const library = libraryOf(screen);
  const topicId = session.state.topic?.id ?? null;
  return (
    <EntryLibraryView
      title="Экспромт"
      hue="impromptu"
      mascot="/trainers/mascot-v1/impromptu.webp"
      intro={library.intro}
      library={buildEntryLibrary(library, stats, null)}
      modeControl={<ExperienceSwitch screen={screen} />}
      onBack={() =>
        props.onChangeExperience ? props.onChangeExperience(topicId) : session.leaveTrainer()
      }
      onPick={(group, item) => {
        // The pick is handed over before the library closes, because closing lets
        // `ImpromptuScreen` go on to its other content.
        library.onPick(group, item);
        session.closeLibrary();
      }}
    />
  );
}
