import type { AssistantMessageItem, ThreadItem, UserMessageItem } from "./threadItems.ts"

/** A prompt that a loop has fired, and the single line that came of it. */
interface QuietLoopRun {
  readonly loopId: string
  readonly prompt: UserMessageItem
  /** Milliseconds since the epoch. */
  readonly firedAt: number | undefined
  readonly answer: AssistantMessageItem
  readonly answerText: string
}

/** Runs of one loop with nothing new to tell. */
export interface QuietLoopRuns {
  readonly type: "loop-runs"
  /** Of the first prompt, like `id` and `turn`. */
  readonly key: string
  readonly id: string
  readonly turn: number
  readonly loopId: string
  readonly prompt: string
  readonly runs: readonly {
    readonly key: string
    readonly firedAt: number | undefined
    readonly answer: string
    readonly forkEntryId: string | undefined
  }[]
  readonly latestAnswer: AssistantMessageItem
}

export function toQuietLoopRun(
  prompt: ThreadItem | undefined,
  answer: ThreadItem | undefined
): QuietLoopRun | null {
  if (prompt?.type !== "user-message" || prompt.origin?.kind !== "loop") return null
  const { loopId, firedAt } = prompt.origin
  if (answer?.type !== "assistant-message" || loopId === undefined) return null
  const answerText = readQuietAnswer(answer)
  if (answer.turn !== prompt.turn || answerText === null) return null
  // Older prompts only tell when they came.
  const cameAt = prompt.createdAt === undefined ? undefined : Date.parse(prompt.createdAt)
  return { loopId, prompt, firedAt: firedAt ?? cameAt, answer, answerText }
}

/** Null for an answer that says more than one line, or shows something that nobody may miss. */
function readQuietAnswer(answer: AssistantMessageItem): string | null {
  const { isGenerating, turnError, turnHookStop, todoLists, parts } = answer
  if (isGenerating || turnError || turnHookStop || todoLists.length > 0) return null
  if (!parts.every(({ type }) => type === "text" || type === "harness_steps")) return null
  const text = parts
    .map((part) => (part.type === "text" ? part.text : ""))
    .join("")
    .trim()
  return text === "" || text.includes("\n") ? null : text
}

/** The runs that one item can stand for, from `start` on. */
export function collectQuietLoopRuns(
  items: readonly ThreadItem[],
  start: number,
  forkBoundaryEntryId: string | undefined,
  foldAfterTurns: readonly number[]
): readonly QuietLoopRun[] {
  const runs: QuietLoopRun[] = []
  for (let place = start; ; place += 2) {
    const run = toQuietLoopRun(items[place], items[place + 1])
    const first = runs[0] ?? run
    if (!run || !first || !isSameRun(first, run)) return runs
    const isApart = foldAfterTurns.some(
      (turn) => first.prompt.turn <= turn && turn < run.prompt.turn
    )
    if (isApart) return runs
    runs.push(run)
    const isBoundary =
      forkBoundaryEntryId !== undefined && run.answer.forkEntryId === forkBoundaryEntryId
    if (isBoundary || foldAfterTurns.includes(run.prompt.turn)) return runs
  }
}

const isSameRun = (first: QuietLoopRun, run: QuietLoopRun): boolean =>
  first.loopId === run.loopId &&
  first.prompt.text === run.prompt.text &&
  first.answerText === run.answerText

/** Makes one item of runs that say the same. */
export function foldQuietLoopRuns(
  items: readonly ThreadItem[],
  forkBoundaryEntryId: string | undefined,
  foldAfterTurns: readonly number[]
): readonly ThreadItem[] {
  const folded: ThreadItem[] = []
  for (let place = 0; place < items.length;) {
    const runs = collectQuietLoopRuns(items, place, forkBoundaryEntryId, foldAfterTurns)
    const count = Math.max(1, 2 * runs.length)
    if (runs.length < 2) folded.push(...items.slice(place, place + count))
    else folded.push(toLoopRuns(runs))
    place += count
  }
  return folded
}

function toLoopRuns(runs: readonly QuietLoopRun[]): QuietLoopRuns {
  const { loopId, prompt } = runs[0]!
  return {
    type: "loop-runs",
    key: prompt.key,
    id: prompt.id,
    turn: prompt.turn,
    loopId,
    prompt: prompt.text,
    runs: runs.map(({ prompt: { key }, firedAt, answerText, answer: { forkEntryId } }) => ({
      key,
      firedAt,
      answer: answerText,
      forkEntryId
    })),
    latestAnswer: runs.at(-1)!.answer
  }
}
