import type { MessageReference } from "#shared/records/chat/index.ts"

/** A source as an answer lists it. */
export interface ListedReference extends MessageReference {
  /** The number of its citations, if it is cited. */
  readonly index?: number
}

export interface AggregatedReference extends ListedReference {
  /** All numbers under which it is cited, each once. */
  readonly aggregatedIndexes: readonly number[]
}

/** Shows a source once that is cited under several numbers. */
export function aggregateReferences(
  references: readonly (ListedReference | null | undefined)[]
): readonly AggregatedReference[] {
  const merged: AggregatedReference[] = []
  for (const reference of references) {
    if (!reference) continue
    const { index } = reference
    const place = merged.findIndex((earlier) => areReferenceIdentical(earlier, reference))
    const earlier = merged[place]
    if (earlier && index !== undefined) {
      const aggregatedIndexes = [...new Set([...earlier.aggregatedIndexes, index])]
      merged[place] = { ...earlier, aggregatedIndexes }
    } else {
      merged.push({ ...reference, aggregatedIndexes: index === undefined ? [] : [index] })
    }
  }
  return merged
}

/** Whether two records name the same source. What has no address is known by its title. */
function areReferenceIdentical(a: MessageReference, b: MessageReference): boolean {
  if (a.source !== b.source) return false
  return a.url === undefined && b.url === undefined ? a.title === b.title : a.url === b.url
}
