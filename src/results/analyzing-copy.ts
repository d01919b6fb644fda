/*
 * Holds the words shown while an answer is being processed and picks them by stage and by kind of
 * answer. The table for recordings is complete, the one for typed answers has only what differs,
 * and the lookup falls back from the second to the first.
 */
import type { AnalysisWaitStage } from "../voice/poll/coach-attempt";
import type { WaitKind } from "../voice/poll/wait-model";

/**
 * The full Record makes the compiler ask for an entry when a stage is added, which the fallback
 * relies on.
 */
const ANALYZING_STAGE_COPY: Readonly<Record<AnalysisWaitStage, { title: string; body: string }>> = {
  uploading: {
    title: "Отправляем ответ",
    body: "Передаём запись для обработки. Статус обновится после получения сервером.",
  },
  queued: {
    title: "Запись в очереди",
    body: "Ожидаем начала обработки. Сохранённую тренировку можно открыть в истории.",
  },
  transcribing: {
    title: "Распознаём речь",
    body: "Голосовая дорожка уже у нас. Получаем текст записи.",
  },
  analyzing: {
    title: "Готовим разбор",
    body: "Анализируем речь и подбираем конкретные улучшения.",
  },
  unknown: {
    title: "Ответ обрабатывается",
    body: "Сервер принял ответ. Точный этап пока недоступен.",
  },
};

type StageCopy = (typeof ANALYZING_STAGE_COPY)[AnalysisWaitStage];

/** What differs for an answer that was typed. */
const TEXT_STAGE_COPY: Readonly<Partial<Record<AnalysisWaitStage, StageCopy>>> = {
  uploading: {
    title: "Отправляем ответ",
    body: "Передаём текст для обработки. Статус обновится после получения сервером.",
  },
  queued: {
    title: "Ответ в очереди",
    body: "Ожидаем начала обработки. Сохранённую тренировку можно открыть в истории.",
  },
  analyzing: {
    title: "Готовим разбор",
    body: "Анализируем ответ и подбираем конкретные улучшения.",
  },
};

/**
 * A typed answer that is "queued" gets "Ответ в очереди" instead of "Запись в очереди"; at
 * "unknown" it has no entry of its own and gets the common one.
 */
export const analyzingStageCopy = (stage: AnalysisWaitStage, kind: WaitKind): StageCopy =>
  (kind === "text" ? TEXT_STAGE_COPY[stage] : undefined) ?? ANALYZING_STAGE_COPY[stage];

export const ANALYZING_COPY = {
  settle: { title: "Записано", body: "Готовим голосовую дорожку к разбору" },
  deferredTitle: { timeout: "Разбор пока не готов", network: "Проверить разбор позже" },
  deferred:
    "Можно выйти и вернуться к этой попытке. Сохранённый результат будет доступен в истории после завершения обработки.",
  connectionLost: "Связь с сервером прервалась. Последний подтверждённый этап показан выше.",
  notYet: "Ещё не результат — дождитесь разбора на экране.",
} as const;
