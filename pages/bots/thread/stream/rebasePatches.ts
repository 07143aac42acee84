import type { StatePatch } from "#shared/helpers/state-patch/index.ts"

interface Rebased<Patches> {
  /** Of the first message that is here, afterwards. */
  readonly firstIndex: number
  readonly patches: Patches
}

/** A message, and whatever lies in it. */
const MESSAGE_PATH = /^\/messages\/(?<index>\d+)(?<rest>\/.*)?$/s

/** Patches count messages from the session's beginning, and a page has only the last of them. */
export function rebasePatches<State>(
  firstIndex: number,
  patches: readonly StatePatch<State>[]
): Rebased<readonly StatePatch<State>[]> {
  let first = firstIndex
  const rebased: StatePatch<State>[] = []
  for (const patch of patches) {
    const next = rebasePatch(first, patch)
    first = next.firstIndex
    if (next.patches) rebased.push(next.patches)
  }
  return { firstIndex: first, patches: rebased }
}

/** Null for a change of what isn't here. */
export function rebasePatch<State>(
  firstIndex: number,
  patch: StatePatch<State>
): Rebased<StatePatch<State> | null> {
  if (patch.path === "/messages") return { firstIndex: 0, patches: patch }
  if (firstIndex === 0) return { firstIndex, patches: patch }
  if (patch.op === "move" || patch.op === "copy") return rebaseFrom(firstIndex, patch)
  const { path, index, rest } = shift(firstIndex, patch.path)
  if (index >= 0) return { firstIndex, patches: { ...patch, path } }
  if (rest !== "") return { firstIndex, patches: null }
  const grown = patch.op === "add" ? 1 : patch.op === "remove" ? -1 : 0
  return { firstIndex: firstIndex + grown, patches: null }
}

/** What comes from before can't be here: then only the count of what lies before changes. */
function rebaseFrom<State>(
  firstIndex: number,
  patch: Extract<StatePatch<State>, { readonly from: string }>
): Rebased<StatePatch<State> | null> {
  const [from, to] = [shift(firstIndex, patch.from), shift(firstIndex, patch.path)]
  if (from.index >= 0 && to.index >= 0) {
    return { firstIndex, patches: { ...patch, from: from.path, path: to.path } }
  }
  if (from.rest !== "" || to.rest !== "") return { firstIndex, patches: null }
  const isMove = patch.op === "move"
  if (to.index < 0 && from.index >= 0) {
    const left = isMove ? ({ op: "remove", path: from.path } as const) : null
    return { firstIndex: firstIndex + 1, patches: left }
  }
  if (to.index < 0) return { firstIndex: firstIndex + (isMove ? 0 : 1), patches: null }
  throw new RangeError("A message from before the loaded ones can't be shown")
}

/** `index` is below 0 for a message that isn't here. Other paths stay as they are. */
function shift(firstIndex: number, path: string) {
  const match = MESSAGE_PATH.exec(path)
  if (!match) return { path, index: 0, rest: "" }
  const { index = "", rest = "" } = match.groups!
  const shifted = Number(index) - firstIndex
  return { path: `/messages/${shifted}${rest}`, index: shifted, rest }
}
