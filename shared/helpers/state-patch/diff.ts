import { isRecord } from "../values/isRecord.ts"
import { changeDraft } from "./applyPatch.ts"
import { isEqual } from "./isEqual.ts"
import { escapeKey, getKey, isContainer } from "./pointer.ts"
import { StateDraft } from "./StateDraft.ts"
import type { RootPatch, StatePatch } from "./StatePatch.ts"

/** What turns the old state into the new one. A text that grew travels as what it grew by. */
export function diff<State>(
  oldState: State | undefined,
  newState: State
): readonly StatePatch<State>[] {
  const root: RootPatch<State> = { op: "replace", path: "/", value: newState }
  if (!isContainer(oldState) || !isContainer(newState)) return [root]
  const patches = [...compare(oldState, newState, "")]
  // "/" would be the path of a key without a name too, but here it names the whole state.
  if (patches.some(({ path }) => path === "" || path === "/")) return [root]
  return addAppendTextPatch(oldState, patches)
}

/** Turns each "replace" that only adds to a text into an "append". */
export function addAppendTextPatch(
  oldState: unknown,
  patches: readonly StatePatch[]
): readonly StatePatch[] {
  // Later patches speak of the state that the earlier ones have left.
  const draft = new StateDraft(oldState)
  return patches.map((patch) => {
    const text = draft.get(patch.path)
    changeDraft(draft, patch)
    const isGrown =
      patch.op === "replace" &&
      typeof text === "string" &&
      typeof patch.value === "string" &&
      patch.value.startsWith(text)
    if (!isGrown) return patch
    return { op: "append", path: patch.path, value: copyText(patch.value.slice(text.length)) }
  })
}

/** A slice would keep the whole text that it came from in memory. */
function copyText(slice: string): string {
  return JSON.parse(JSON.stringify(slice)) as string
}

/**
 * Takes time in proportion to the states' size, also for long lists: of those it leaves alone what
 * is the same at both ends, and compares the rest place by place.
 */
function* compare(before: unknown, after: unknown, path: string): Generator<StatePatch> {
  if (Object.is(before, after)) return
  if (Array.isArray(before) && Array.isArray(after)) yield* compareLists(before, after, path)
  else if (isRecord(before) && isRecord(after)) yield* compareRecords(before, after, path)
  else yield { op: "replace", path, value: after }
}

function* compareRecords(
  before: Readonly<Record<string, unknown>>,
  after: Readonly<Record<string, unknown>>,
  path: string
): Generator<StatePatch> {
  for (const key of Object.keys({ ...before, ...after })) {
    const place = `${path}/${escapeKey(key)}`
    const [old, value] = [getKey(before, key), getKey(after, key)]
    if (old !== undefined && value !== undefined) yield* compare(old, value, place)
    else if (value !== undefined) yield { op: "add", path: place, value }
    else if (old !== undefined) yield { op: "remove", path: place }
  }
}

function* compareLists(
  before: readonly unknown[],
  after: readonly unknown[],
  path: string
): Generator<StatePatch> {
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && isEqual(before[start], after[start])) start++
  let sameAtEnd = 0
  while (
    sameAtEnd < shorter - start &&
    isEqual(before.at(-1 - sameAtEnd), after.at(-1 - sameAtEnd))
  ) {
    sameAtEnd++
  }
  const pairsEnd = shorter - sameAtEnd
  for (let i = start; i < pairsEnd; i++) yield* compare(before[i], after[i], `${path}/${i}`)
  for (let i = pairsEnd; i < after.length - sameAtEnd; i++) {
    yield { op: "add", path: `${path}/${i}`, value: after[i] }
  }
  for (let i = before.length - sameAtEnd - 1; i >= pairsEnd; i--) {
    yield { op: "remove", path: `${path}/${i}` }
  }
}
