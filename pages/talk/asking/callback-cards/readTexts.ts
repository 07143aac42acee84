/** The texts of a list that a model wrote; nothing of what is no list. */
export const readTexts = (list: unknown): readonly string[] =>
  Array.isArray(list) ? list.filter((entry) => typeof entry === "string" && entry !== "") : []
