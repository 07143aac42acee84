/*
 * Shows a small number for each reference id of a node. The ids are looked up in the references
 * from the context, and one that is not found shows nothing.
 */
import type { RagReferenceNode } from "../../../markdown/index.ts"
import { findReference } from "../../messages/findReference.ts"
import { useReferences } from "../ReferencesContext.tsx"

/** The numbers of the sources that a sentence rests on. */
export function Citation({ node }: { readonly node: RagReferenceNode }) {
  const { references } = useReferences()
  return node.referenceIds.map((id) => {
    // The index counts from 0 and the shown number from 1, so index 2 reads 3, as in the list of
    // sources.
    const found = findReference(references, id)
    return (
      found && (
        <span
          key={id}
          title={found.reference.title}
          className="ms-px inline-block min-w-3.75 rounded-xs bg-state-brand px-0.75 text-center align-[4px] text-ui-xs leading-3.75 font-strong text-brand"
        >
          {found.index + 1}
        </span>
      )
    )
  })
}
