import { isEqual } from "./isEqual.ts"
import { JsonPatchError, StateDraft } from "./StateDraft.ts"
import { isRootPatch, type StatePatch } from "./StatePatch.ts"

type Operation = Exclude<StatePatch, { readonly op: "append" }>

/** The state after one patch. The given one stays as it is. */
export function applyPatch<State>(state: State, patch: StatePatch<State>): State {
  return apply(state, [patch])
}

/** The state after all patches, in their order. */
export function apply<State>(state: State, patches: readonly StatePatch<State>[]): State {
  const draft = new StateDraft(state)
  for (const patch of patches) changeDraft(draft, patch)
  return draft.state as State
}

/** Turns each "append" into a "replace" with the whole text, and drops one that meets no text. */
export function removeAppendTextPatch(
  oldState: unknown,
  patches: readonly StatePatch[]
): readonly Operation[] {
  // Later patches speak of the state that the earlier ones have left.
  const draft = new StateDraft(oldState)
  return patches.flatMap((patch) => changeDraft(draft, patch) ?? [])
}

/** Gives what the patch came to; null when it met no text. */
export function changeDraft(draft: StateDraft, patch: StatePatch): Operation | null {
  const operation = withoutAppend(draft, patch)
  if (operation) carryOut(draft, operation)
  return operation
}

function withoutAppend(draft: StateDraft, patch: StatePatch): Operation | null {
  if (patch.op !== "append") return patch
  const { path, value } = patch
  const text = draft.get(path)
  return typeof text === "string" ? { op: "replace", path, value: text + value } : null
}

function carryOut(draft: StateDraft, operation: Operation): void {
  const { path } = operation
  switch (operation.op) {
    case "replace":
      if (isRootPatch(operation)) draft.add(path, operation.value)
      else draft.replace(path, operation.value)
      break
    case "add":
      draft.add(path, operation.value)
      break
    case "remove":
      draft.remove(path)
      break
    case "copy":
      draft.copy(operation.from, path)
      break
    case "move":
      draft.move(operation.from, path)
      break
    default:
      if (isEqual(draft.get(path), operation.value)) return
      throw new JsonPatchError(`Another value than expected at "${path}"`)
  }
}
