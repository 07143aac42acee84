import { ReferenceImage } from "./ReferenceImage.tsx"

/** Several pictures that were found for the answer. */
export function ImageGallery({ referenceIds }: { readonly referenceIds: readonly string[] }) {
  return (
    <div className="flex flex-col gap-2">
      {referenceIds.map((id) => (
        <ReferenceImage key={id} referenceId={id} />
      ))}
    </div>
  )
}
