export const CHALLENGE_COPY = {
  action: "Позвать друга",
  text: (title: string) => `Мне выпало «${title}». Скажешь лучше меня?`,
};
