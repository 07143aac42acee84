import { apply, isRootPatch, type StatePatch } from "#shared/helpers/state-patch/index.ts"

/** Changes without a whole state before them come to nothing. */
export function applySessionStatePatches<State>(
  currentState: State | null,
  patches: readonly StatePatch<State>[]
): State | null {
  if (currentState !== null) return apply(currentState, patches)
  const place = patches.findIndex(isRootPatch)
  const root = patches[place]
  return root && isRootPatch(root) ? apply(root.value, patches.slice(place + 1)) : null
}
