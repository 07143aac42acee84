import { getCharacterAfter, getCharacterBefore, kindOfCharacter } from "./characters.ts"

/** A run of `*`, `_` or `~`, with what the characters beside it let it do. */
export interface DelimiterRun {
  readonly marker: "*" | "_" | "~"
  readonly length: number
  readonly canOpen: boolean
  readonly canClose: boolean
}

export function getDelimiterRun(text: string, index: number, end: number): DelimiterRun {
  const marker = text.charAt(index) as DelimiterRun["marker"]
  const before = kindOfCharacter(getCharacterBefore(text, index))
  const after = kindOfCharacter(getCharacterAfter(text, end))
  const isLeftFlanking = after !== "whitespace" && (after !== "punctuation" || before !== "other")
  const isRightFlanking = before !== "whitespace" && (before !== "punctuation" || after !== "other")
  // Inside a word, underscores are part of it.
  const isWordBound = marker === "_"
  return {
    marker,
    length: end - index,
    canOpen: isLeftFlanking && (!isWordBound || !isRightFlanking || before === "punctuation"),
    canClose: isRightFlanking && (!isWordBound || !isLeftFlanking || after === "punctuation")
  }
}
