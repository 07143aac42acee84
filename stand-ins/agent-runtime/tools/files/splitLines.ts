/** The end of the last line begins no other. */
export const splitLines = (text: string): string[] =>
  text === "" ? [] : text.replace(/\n$/, "").split("\n")
