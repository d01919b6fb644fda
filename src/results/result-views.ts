/* One piece of code, which comes with the first result. */

export { CoachCompareV2 } from "./views/coach/CoachCompareV2";
export { CoachMissResultV2 } from "./views/coach/CoachMissResultV2";
export { CoachResultV2 } from "./views/coach/CoachResultV2";
export { DictionDoneV2 } from "./views/drills/DictionDoneV2";
export { RetellResultV2 } from "./views/drills/RetellResultV2";
export { SpeechDoneV2 } from "./views/drills/SpeechDoneV2";
export { StoryResultV2 } from "./views/drills/StoryResultV2";
export { SynonymResultV2 } from "./views/drills/SynonymResultV2";
export { VoiceResultV2 } from "./views/drills/VoiceResultV2";
export { ImpromptuResultV2 } from "./views/impromptu/ImpromptuResultV2";
