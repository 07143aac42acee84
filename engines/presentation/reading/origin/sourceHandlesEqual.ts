import type { SourceHandle } from "./SourceHandle.ts"

/** The first of id, slot and relationship that either handle has decides. */
export function sourceHandlesEqual(left: SourceHandle | undefined, right: SourceHandle): boolean {
  if (left?.partPath !== right.partPath) return false
  for (const field of ["nodeId", "orderingSlot", "relationshipId"] as const)
    if (left[field] !== undefined || right[field] !== undefined) return left[field] === right[field]
  return true
}
