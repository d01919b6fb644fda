/*
 * Draws what is seen while an answer is being analysed: the full waiting view through `wait` and
 * the smaller panel through `panel`. Both builders lay a case's overrides over a voice answer. The
 * stages are fixed by the props, so a case stays at its stage and no request is made for it here.
 */
import {
  VoiceAnalyzingPanel,
  type VoiceAnalyzingPanelProps,
} from "../../../results/VoiceAnalyzingPanel";
import type { WaitV11Props } from "../../../results/wait/props";
import { WaitV11 } from "../../../results/wait/WaitV11";
import { NEAR } from "../analyses";
import type { ResultCases } from "../result-case";

const nothing = () => {};

/**
 * `speechMetrics` is optional in an analysis, hence the `?.`: without it `features` is simply
 * undefined.
 */
const wait = (title: string, props: Partial<WaitV11Props>) => ({
  title: `Ожидание: ${title}`,
  draw: () => (
    <WaitV11
      trainer="impromptu"
      kind="voice"
      stage={null}
      durationSec={58}
      features={NEAR.speechMetrics?.audioFeatures}
      {...props}
    />
  ),
});

/**
 * The elapsed time is held at 12.9 seconds, since nothing here advances it.
 */
const panel = (title: string, props: Partial<VoiceAnalyzingPanelProps>) => ({
  title: `Панель разбора: ${title}`,
  draw: () => <VoiceAnalyzingPanel kind="voice" elapsedMs={12_900} {...props} />,
});

/**
 * "panel-steps" shows that steps and stages needn't match one to one: "queued" and "transcribing"
 * share a step, while "analyzing" belongs to two.
 */
export default {
  wait: wait("экспромт", {}),
  "wait-known": wait("уже известны темп и первые слова", {
    stage: "analyzing",
    wordsPerMinute: 128,
    firstHeard: "Я считаю, что умение спокойно говорить „нет“ — это навык",
  }),
  "wait-text": wait("письменный ответ", { kind: "text", trainer: "persuasion", textWords: 21 }),
  "wait-retell": wait("пересказ", { trainer: "retell" }),
  "wait-deferred": wait("отложено, без связи", {
    trainer: "diagnosis",
    stage: "queued",
    deferred: "network",
    connectionLost: true,
    onCheck: nothing,
    children: (
      <button type="button" className="sv-link">
        Выйти из тренировки
      </button>
    ),
  }),
  "panel-transcribing": panel("распознаём", { stage: "transcribing" }),
  "panel-settle": panel("запись заканчивается", { settle: true }),
  "panel-deferred": panel("отложено", { deferred: "timeout", connectionLost: true }),
  "panel-steps": panel("со своими шагами", {
    stage: "analyzing",
    hint: "Разбор займёт около минуты.",
    steps: [
      { label: "Отправляем запись", stages: ["uploading"] },
      { label: "Распознаём речь", stages: ["queued", "transcribing"] },
      { label: "Оцениваем ответ", stages: ["analyzing"] },
      { label: "Выбираем главное", stages: ["analyzing"] },
    ],
  }),
} satisfies ResultCases;
