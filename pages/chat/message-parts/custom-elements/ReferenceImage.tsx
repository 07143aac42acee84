/*
 * Looks one reference up in the context and shows it as a card with its title and the image source
 * from its metadata.
 */
import { IconImage } from "../../../design-system/index.ts"
import { findReference } from "../../messages/findReference.ts"
import { PartCard } from "../parts/PartCard.tsx"
import { useReferences } from "../ReferencesContext.tsx"

/** A picture that was found for the answer. */
export function ReferenceImage({ referenceId }: { readonly referenceId: string }) {
  const { references } = useReferences()
  // Undefined when the id is not found, and then there is no card.
  const reference = findReference(references, referenceId)?.reference
  return (
    reference && (
      <PartCard
        icon={IconImage}
        title={reference.title}
        detail={reference.metadata?.image_source}
      />
    )
  )
}
