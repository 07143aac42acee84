/*
 * Reduces the references of a session to the rows of its output list. They are first located, then
 * read twice: once for the last file operation on each place, and once to choose the outputs. The
 * references must come oldest first, because later ones override earlier ones.
 */
import { describeSessionOutput, type OutputItem, type OutputRow } from "./describeOutputs.ts"
import { contextKeyOf, isOutput, locateReference, type LocationContext } from "./locateReference.ts"
import { outputKindOf } from "./outputKinds.tsx"
import type { FileReference, Reference } from "./references.ts"

/** What a session has made for people to look at: once each, and the latest first. */
export function outputRows(
  references: readonly Reference[],
  context: LocationContext
): readonly OutputRow[] {
  const contextKey = contextKeyOf(context)
  const located = references.flatMap((reference) => {
    const place = locateReference(reference, context, contextKey)
    return place ? [{ reference, ...place }] : []
  })
  // Has to be complete before the next loop: a deletion at the end must also remove the mentions
  // that came before it.
  const lastOperations = new Map<string, FileReference["type"]>()
  for (const { reference, key } of located) {
    if (reference.type !== "mention") lastOperations.set(key, reference.type)
  }
  const items = new Map<string, OutputItem>()
  for (const { reference, url, key } of located) {
    if (!isOutput(reference, url, lastOperations.get(key), context)) continue
    // A reference without a label keeps the one found earlier for that place, so creating a file
    // again does not lose its name.
    const label = (reference.type === "mention" && reference.label) || items.get(key)?.label || ""
    // The latest mention decides about its place.
    items.delete(key)
    // Setting a key that a Map already holds would leave it at its old position; after the
    // deletion it goes to the end. For a, b, a the order is b, a, which is reversed below to a, b.
    items.set(key, { url, label, kind: outputKindOf(url) })
  }
  return describeSessionOutput([...items.values()].toReversed())
}
