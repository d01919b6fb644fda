/*
 * Gives callers functions they can import at once, while the code behind them stays out of the
 * first download. Every binding hands `forward` the shared `load` and the name of one export of
 * `late-endpoints.ts`. One dynamic import therefore serves them all, and whichever call comes
 * first brings in the code for the rest. Callers await the result as they would with the endpoint
 * itself.
 */
import { createLateModule } from "../core/late-module";
import { forward, prefetch } from "./endpoint";

/*
 * Endpoints that no first screen needs. They are loaded together, with the first call of any of them
 * or ahead of it; `late-endpoints.ts` lists their files.
 */

const { load } = createLateModule(() => import("./late-endpoints"));

/**
 * Being a function, it starts no download while this module is evaluated; the caller picks the
 * moment. It uses the same `load` as the calls below.
 */
export const preloadApiSecondary = () => prefetch(load);

// Daily practice
export const submitPracticeAnswer = forward(load, "submitPracticeAnswer");
/**
 * The string is looked up among the exports of `late-endpoints.ts`, so an endpoint renamed in its
 * own file has to be renamed here too.
 */
export const completePractice = forward(load, "completePractice");
export const updatePracticeGoal = forward(load, "updatePracticeGoal");

// Profile and account
export const updateTrajectory = forward(load, "updateTrajectory");
export const reportShareXp = forward(load, "reportShareXp");
export const getMarketingNotificationsConsent = forward(load, "getMarketingNotificationsConsent");
export const setMarketingNotificationsConsent = forward(load, "setMarketingNotificationsConsent");
export const getReminderPrefs = forward(load, "getReminderPrefs");
export const updateReminderPrefs = forward(load, "updateReminderPrefs");
export const submitFeedback = forward(load, "submitFeedback");
export const getFeedbackPrompt = forward(load, "getFeedbackPrompt");
export const dismissFeedbackPrompt = forward(load, "dismissFeedbackPrompt");
export const listLegalDocuments = forward(load, "listLegalDocuments");

// Home
export const listWordOfDayFavorites = forward(load, "listWordOfDayFavorites");
export const listCalendarEvents = forward(load, "listCalendarEvents");
export const registerCalendarEvent = forward(load, "registerCalendarEvent");

// Knowledge
export const getKnowledgeItem = forward(load, "getKnowledgeItem");
/**
 * Peeks have no place in this list: they answer synchronously, which a function that may first
 * have to load its code cannot do.
 */
export const getKnowledgeItemMedia = forward(load, "getKnowledgeItemMedia");
export const markKnowledgeProgress = forward(load, "markKnowledgeProgress");
export const listKnowledgeFavorites = forward(load, "listKnowledgeFavorites");
export const addKnowledgeFavorite = forward(load, "addKnowledgeFavorite");
export const removeKnowledgeFavorite = forward(load, "removeKnowledgeFavorite");
export const listKnowledgeRepeat = forward(load, "listKnowledgeRepeat");
export const addKnowledgeRepeat = forward(load, "addKnowledgeRepeat");
export const removeKnowledgeRepeat = forward(load, "removeKnowledgeRepeat");
export const resolveLeadMagnet = forward(load, "resolveLeadMagnet");

// Trainers and coach
export const getTrainerTopics = forward(load, "getTrainerTopics");
export const getScoreTrend = forward(load, "getScoreTrend");
export const listCoachTrainingHistory = forward(load, "listCoachTrainingHistory");
export const getCoachTrainingHistory = forward(load, "getCoachTrainingHistory");
/**
 * `late-endpoints.ts` takes this one from its file by name instead of with `export *`, so a
 * neighbour of it must be added there before it can be forwarded.
 */
export const rateCoachAnalysis = forward(load, "rateCoachAnalysis");
export const getCoachTrainingRecommendation = forward(load, "getCoachTrainingRecommendation");
