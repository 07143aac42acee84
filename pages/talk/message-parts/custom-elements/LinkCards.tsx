/*
 * Draws a column of cards for the references that an answer names by id. Each id is looked up
 * among the references of the message and mapped to a card item, and ids that yield none drop out.
 * The card then gets both the item and its reference, because the item holds what is shown while
 * the reference decides how the link opens and what its origin line says.
 */
import type { MessageReference } from "#shared/records/chat/index.ts"
import { findReference } from "../../message-model/index.ts"
import { useOpenNewsArticle } from "../citations/NewsArticles.tsx"
import { isAFP } from "../citations/referenceLinks.ts"
import { useReferences } from "../citations/ReferencesContext.tsx"
import { useReferenceSourceDisplayName } from "../citations/referenceSource.ts"
import { mapRagResultToLinkCardItem, type LinkCardItem } from "../citations/sourceItems.ts"
import { SourceLink } from "../citations/SourceLink.tsx"
import { SourceOrigin } from "../citations/SourceOrigin.tsx"
import { WebPicture } from "../web-pictures/WebPicture.tsx"

/** Pages that the answer recommends. */
export function LinkCards({ referenceIds }: { readonly referenceIds: readonly string[] }) {
  const { references } = useReferences()
  const { getReferenceSourceDisplayName } = useReferenceSourceDisplayName()
  const openArticle = useOpenNewsArticle()
  // `flatMap` looks up, maps and filters in one pass and keeps the order in which the answer names
  // the pages. An unknown id passes undefined to the mapping, which answers with null.
  const cards = referenceIds.flatMap((id) => {
    const reference = findReference(references, id)?.reference
    const item = mapRagResultToLinkCardItem({
      ragResult: reference,
      // The mapping calls this for AFP articles alone. Where `useOpenNewsArticle` gives no
      // function, the click does nothing.
      onClickAFPArticle: (_, article) => openArticle?.(article),
      getReferenceSourceDisplayName
    })
    // An item implies a reference, but the type checker cannot see that, so both are tested to
    // narrow `reference` for the card.
    return reference && item ? [{ id, reference, item }] : []
  })
  // Without this, an answer whose ids all drop out would leave an empty box in the text.
  if (cards.length === 0) return null
  return (
    <div className="flex flex-col gap-2">
      {cards.map(({ id, ...card }) => (
        <LinkCard key={id} {...card} />
      ))}
    </div>
  )
}

interface LinkCardProps {
  readonly reference: MessageReference
  readonly item: LinkCardItem
}

function LinkCard({ reference, item }: LinkCardProps) {
  // `href` is undefined for an AFP article, so such a card depends on `onClick` and is marked with
  // `opensHere`.
  const { title, href, thumbnailUrl, onClick } = item
  return (
    <SourceLink
      href={href}
      opensHere={isAFP(reference)}
      onClick={onClick}
      className="-mx-hang flex min-h-16 items-center gap-4 overflow-hidden rounded-card-md bg-card ps-hang text-ui-sm text-default no-underline shadow-card ring-1 ring-default transition-shadow any-link:hover:ring-darker"
    >
      <span className="flex min-w-0 flex-1 flex-col gap-0.5 py-2.5 pe-hang wrap-anywhere">
        <span dir="auto" className="line-clamp-2 font-medium">
          {title}
        </span>
        <span className="text-subtle">
          <SourceOrigin reference={reference} />
        </span>
      </span>
      {thumbnailUrl && (
        <WebPicture
          src={thumbnailUrl}
          alt=""
          width={128}
          height={72}
          className="h-18 w-32 shrink-0 rounded-none object-cover"
        />
      )}
    </SourceLink>
  )
}
