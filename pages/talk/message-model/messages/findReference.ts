/*
 * Finds a source by id and numbers it by the distinct ids that come before it.
 */
import type { MessageReference } from "#shared/records/chat/index.ts"

export interface FoundReference {
  readonly reference: MessageReference
  /** Its place among the sources, of which each counts once. */
  readonly index: number
}

export function findReference(
  references: readonly MessageReference[] | null,
  id: string | number | null
): FoundReference | undefined {
  if (id === null || !references) return undefined
  const seen = new Set<string>()
  for (const reference of references) {
    // Both sides are compared as text: with ids 1, "1" and 2, looking for 2 gives index 1.
    if (String(reference.id) === String(id)) return { reference, index: seen.size }
    seen.add(String(reference.id))
  }
  return undefined
}
