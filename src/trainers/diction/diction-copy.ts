/** What several of the trainer's views say. */
export const DICTION_COPY = {
  title: "Дикция",
  signature: "Sanvel",
  cardsFailed: "Не удалось загрузить карточки.",
  reload: "Повторить загрузку",
  tapToOpen: "Нажмите или свайпните вправо, чтобы открыть",
  previousCard: "Предыдущая карточка",
  nextCard: "Следующая карточка",
  finish: "Закончить разминку",
  otherExercise: "Выбрать другое упражнение",
  howToRead: "Как читать",
  showExample: "Показать на примере",
  stepBack: "На шаг назад",
  sayPart: "Произнесите эту часть",
  sayWhole: "Теперь — целиком",
  // The step counts from zero: step 0 of 3 reads as part 1 of 3. afterPart takes the same step, so
  // with three parts, steps 0 and 1 lead to the next part and step 2 to joining them.
  part: (step: number, count: number) => `Часть ${step + 1} из ${count}`,
  /** On from a part of the phrase. */
  afterPart: (step: number, count: number) =>
    step < count - 1 ? "К следующей части" : "Соединить части",
};
