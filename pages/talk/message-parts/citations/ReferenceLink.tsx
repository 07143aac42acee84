import type { MessageReference } from "#shared/records/chat/index.ts"
import { useOpenNewsArticle } from "../references/NewsArticles.tsx"
import { getReferenceHref, isAFP } from "./referenceLinks.ts"
import { SourceLink, type SourceLinkProps } from "./SourceLink.tsx"

interface ReferenceLinkProps extends Omit<SourceLinkProps, "href" | "opensHere" | "onClick"> {
  readonly reference: MessageReference
}

/** Leads to a source, wherever that can be read. */
export function ReferenceLink({ reference, ...linkProps }: ReferenceLinkProps) {
  const openArticle = useOpenNewsArticle()
  if (!isAFP(reference) || !openArticle) {
    return <SourceLink {...linkProps} href={getReferenceHref(reference)} />
  }
  return <SourceLink {...linkProps} opensHere onClick={() => openArticle(reference)} />
}
