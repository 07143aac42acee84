/** What was done to a text, step by step. */
export interface TextHistory {
  readonly text: string
  /** What it began with: the same as long as nobody else has changed the text. */
  readonly origin: { readonly text: string }
  readonly done: readonly string[]
  readonly undone: readonly string[]
  /** What the last change belongs to: further ones are undone together with it. */
  readonly step: object | null
}

const MOST_STEPS = 100
/** In characters, all steps together. */
const MOST_KEPT = 20_000_000

export const startHistory = (text: string): TextHistory => ({
  text,
  origin: { text },
  done: [],
  undone: [],
  step: null
})

export function changeText(history: TextHistory, text: string, step: object): TextHistory {
  if (text === history.text) return history
  const done = history.step === step ? history.done : keepLast([...history.done, history.text])
  return { ...history, text, done, undone: [], step }
}

export function undo({ text, done, undone, ...history }: TextHistory): TextHistory {
  const before = done.at(-1)
  if (before === undefined) return { ...history, text, done, undone }
  return {
    ...history,
    text: before,
    done: done.slice(0, -1),
    undone: [...undone, text],
    step: null
  }
}

export function redo({ text, done, undone, ...history }: TextHistory): TextHistory {
  const next = undone.at(-1)
  if (next === undefined) return { ...history, text, done, undone }
  return { ...history, text: next, done: [...done, text], undone: undone.slice(0, -1), step: null }
}

/** Takes a step back as if it had never been. */
export function cancelStep(history: TextHistory, step: object): TextHistory {
  return history.step === step ? { ...undo(history), undone: [] } : history
}

function keepLast(texts: readonly string[]): readonly string[] {
  let kept = 0
  const first = texts.findLastIndex((text) => (kept += text.length) > MOST_KEPT)
  return texts.slice(Math.max(first + 1, texts.length - MOST_STEPS))
}
