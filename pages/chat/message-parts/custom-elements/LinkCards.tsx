/*
 * Draws a card with title and source for each reference id, in the order given. The ids are looked
 * up in the references from the context.
 */
import { IconGlobe } from "../../../design-system/index.ts"
import { findReference } from "../../messages/findReference.ts"
import { PartCard } from "../parts/PartCard.tsx"
import { useReferences } from "../ReferencesContext.tsx"

/** Pages that the answer recommends. */
export function LinkCards({ referenceIds }: { readonly referenceIds: readonly string[] }) {
  const { references } = useReferences()
  return (
    <div className="flex flex-col gap-2">
      {referenceIds.map((id) => {
        // Undefined for an id that is not found, and React then renders nothing for it.
        const reference = findReference(references, id)?.reference
        return (
          reference && (
            <PartCard key={id} icon={IconGlobe} title={reference.title} detail={reference.source} />
          )
        )
      })}
    </div>
  )
}
