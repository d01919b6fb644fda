import type { EntryLibrary } from "../../framework/entry/props";
import { impromptuPracticeLibrary } from "../practice-library";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { stripLeadingEmoji, type TrainerTopic, type TrainerTopicCategory } from "../topics";

/** The topics by their spheres; a press chooses for what is on the screen. */
export function libraryOf({ session, isPractice, isDrawing }: ImpromptuScreenModel): EntryLibrary {
  const { prefs } = session.state;

  function chooseTopic({ id, mode, categoryId }: TrainerTopic): string {
    if (isDrawing) return "Дождитесь проверки предыдущей темы";
    if (mode !== prefs.mode) session.changeMode(mode);
    if (categoryId !== prefs.categoryId) session.chooseCategory(categoryId);
    session.chooseTopic(id);
    return "Тема выбрана.";
  }

  function chooseSphere({ id, mode, label }: TrainerTopicCategory): string {
    if (!session.trainerUi.categories || isDrawing) {
      return "Раздел сейчас выбирает барабан — нажмите «Крутить»";
    }
    if (mode !== prefs.mode) session.changeMode(mode);
    // Like a choice on the machine itself: the lever leaves it alone.
    session.sphere.pick(id);
    return `Раздел «${stripLeadingEmoji(label)}» выбран — тема выпадет на «Крутить»`;
  }

  return impromptuPracticeLibrary(
    session.trainerUi.research,
    isPractice ? { onTopic: chooseTopic } : { onSection: chooseSphere },
  );
}
