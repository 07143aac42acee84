/*
 * Decides how a source opens. A knowledge document goes to the file opener, a news agency article
 * to the dialog of the answer around it, and the rest become an ordinary address for `SourceLink`.
 */
import type { MessageReference } from "#shared/records/chat/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { useOpenNewsArticle } from "./NewsArticles.tsx"
import { getReferenceHref, isAFP } from "./referenceLinks.ts"
import { SourceLink, type SourceLinkProps } from "./SourceLink.tsx"
import { readKnowledgeLink } from "./useKnowledgeSourcePresentation.ts"
import { useOpenKnowledgeBaseFile } from "./useOpenKnowledgeBaseFile.ts"

interface ReferenceLinkProps extends Omit<SourceLinkProps, "href" | "opensHere" | "onClick"> {
  readonly reference: MessageReference
}

/** Leads to a source, wherever that can be read. */
export function ReferenceLink({ reference, ...linkProps }: ReferenceLinkProps) {
  const openArticle = useOpenNewsArticle()
  const openFile = useOpenKnowledgeBaseFile(useMessageContext())
  const document = readKnowledgeLink(reference)
  if (document) {
    const open = (): void => openFile({ name: reference.title, path: document.path })
    return <SourceLink {...linkProps} opensHere onClick={open} />
  }
  // Outside an answer `openArticle` is null, so an article falls back to its address. If that is
  // null too, `SourceLink` shows mere text.
  if (!isAFP(reference) || !openArticle) {
    return <SourceLink {...linkProps} href={getReferenceHref(reference)} />
  }
  return <SourceLink {...linkProps} opensHere onClick={() => openArticle(reference)} />
}
