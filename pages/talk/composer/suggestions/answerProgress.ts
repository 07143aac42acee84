/** How far the user has come with several questions at once. */
export interface AnswerProgress {
  /** Of the question that is shown. */
  readonly currentIndex: number
  /** By question. Null: not answered. */
  readonly answers: readonly (string | null)[]
  /** By question: the values that are picked, in that order. */
  readonly selections: readonly (readonly string[])[]
}

export const emptyProgress = (questionCount: number): AnswerProgress => ({
  currentIndex: 0,
  answers: Array<null>(questionCount).fill(null),
  selections: Array.from({ length: questionCount }, () => [])
})

/** The next open question follows; after the last one the search goes on from the first. */
export function recordAnswer(
  { currentIndex, answers, selections }: AnswerProgress,
  index: number,
  answer: string | null,
  selection?: readonly string[]
): AnswerProgress {
  const answered = answers.with(index, answer)
  const isOpen = (_: unknown, other: number) => answered[other] === null
  const open = answered.map((_, other) => other).filter(isOpen)
  return {
    currentIndex: open.find((other) => other > index) ?? open[0] ?? currentIndex,
    answers: answered,
    selections: selection ? selections.with(index, selection) : selections
  }
}

/** An answer that was given already follows what is picked now. */
export function toggleSelection(
  progress: AnswerProgress,
  index: number,
  value: string
): AnswerProgress {
  const picked = progress.selections[index] ?? []
  const next = picked.includes(value)
    ? picked.filter((other) => other !== value)
    : [...picked, value]
  const hasAnswer = typeof progress.answers[index] === "string"
  return {
    ...progress,
    selections: progress.selections.with(index, next),
    answers: hasAnswer ? progress.answers.with(index, next.join(", ")) : progress.answers
  }
}
