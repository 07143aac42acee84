import { isEqual } from "./isEqual.ts"
import { addAt, JsonPatchError, removeAt, replaceAt, takeAt } from "./editState.ts"
import { getAtPath } from "./pointer.ts"
import { isRootPatch, type StatePatch } from "./StatePatch.ts"

type Operation = Exclude<StatePatch, { readonly op: "append" }>

/** The state after one patch. The given one stays as it is. */
export function applyPatch<State>(state: State, patch: StatePatch<State>): State {
  const operation = withoutAppend(state, patch)
  return operation ? (applyOperation(state, operation) as State) : state
}

/** The state after all patches, in their order. */
export function apply<State>(state: State, patches: readonly StatePatch<State>[]): State {
  return patches.reduce((state, patch) => applyPatch(state, patch), state)
}

/** Turns each "append" into a "replace" with the whole text, and drops one that meets no text. */
export function removeAppendTextPatch(
  oldState: unknown,
  patches: readonly StatePatch[]
): readonly Operation[] {
  let state = oldState
  return patches.flatMap((patch) => {
    const operation = withoutAppend(state, patch)
    if (!operation) return []
    // Later patches speak of the state that the earlier ones have left.
    state = applyOperation(state, operation)
    return [operation]
  })
}

function withoutAppend(state: unknown, patch: StatePatch): Operation | null {
  if (patch.op !== "append") return patch
  const { path, value } = patch
  const text = getAtPath(path, state)
  return typeof text === "string" ? { op: "replace", path, value: text + value } : null
}

function applyOperation(state: unknown, operation: Operation): unknown {
  const { path } = operation
  switch (operation.op) {
    case "replace":
      return isRootPatch(operation) ? operation.value : replaceAt(state, path, operation.value)
    case "add":
      return addAt(state, path, operation.value)
    case "remove":
      return removeAt(state, path)
    case "copy":
      return addAt(state, path, takeAt(state, operation.from))
    case "move":
      return move(state, operation.from, path)
    default:
      if (isEqual(getAtPath(path, state), operation.value)) return state
      throw new JsonPatchError(`Another value than expected at "${path}"`)
  }
}

function move(state: unknown, from: string, path: string): unknown {
  if (path.startsWith(`${from}/`)) throw new JsonPatchError(`"${from}" cannot go into itself`)
  return addAt(removeAt(state, from), path, takeAt(state, from))
}
