import type { Scene } from "./Scene.ts"

/** For everything that no other scene knows: it says so, and shows that it has read the question. */
export const quotedQuestion: Scene = {
  name: "quoted question",
  asksFor: /^/,
  title: (question) => shorten(question.replaceAll(/\*\*|`|^\s*[*-] /gm, ""), 48),
  answer(answer, { text }) {
    const quote = shorten(text, 280)
      .split("\n")
      .map((line) => `> ${line}`)
      .join("\n")
    answer.say(
      `You asked:\n\n${quote}\n\nI have no answer to that. This is a small service on your own machine, and it knows a few things by heart. Ask it how long the cold room stays cold, or to compare four storage plans.`
    )
  }
}

/** Up to the end of a word, where there is one. */
export function shorten(text: string, length: number): string {
  const trimmed = text.trim()
  if (trimmed.length <= length) return trimmed
  const cut = trimmed.slice(0, length)
  return `${cut.slice(0, cut.lastIndexOf(" ") > length / 2 ? cut.lastIndexOf(" ") : length)}…`
}
