/*
 * Turns one markdown link of an answer into the component that suits its address. The hooks run
 * first; then the cases are tried in a fixed order and the first match returns: content that the
 * message places, a knowledge document, a library document, a session, and last an ordinary link.
 * A source found for the address adds a tooltip in the library and ordinary cases only.
 */
import type { Link } from "#engines/markdown/index.ts"
import {
  documentLibraryHref,
  KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND,
  parseDoclibUri,
  parseKnowledgeBaseLinkHref,
  resolveDynamicSpecialUriReference
} from "../../../parts/knowledge/index.ts"
import { SessionLinkTitle, useSessionPath } from "../../../parts/links/index.ts"
import { InsideLinkContext, type MarkdownElementProps } from "../../../parts/markdown/index.ts"
import { useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { useLinkSource } from "../citations/LinkSources.tsx"
import { ReferenceLink } from "../citations/ReferenceLink.tsx"
import { isAFP } from "../citations/referenceLinks.ts"
import { SourceTooltip } from "../citations/SourceTooltip.tsx"
import { MessageLink } from "../external-links/MessageLink.tsx"
import { AssistantLink } from "../special-uris/AssistantLink.tsx"
import {
  SpecialUriContentChunkRendererInternal,
  useSpecialUriContentChunk
} from "../special-uris/SpecialUriContentChunkContext.tsx"
import { CodeLinkText } from "./CodeLinkText.tsx"
import { KnowledgeAnswerLink } from "./KnowledgeAnswerLink.tsx"

/** A link in an answer: it can place something of the message, and shows the source that it leads to. */
export function AnswerLink({ node, children: words, ...linkProps }: MarkdownElementProps<"a">) {
  // With a node of another type, link and url stay undefined, so neither the session case nor
  // CodeLinkText can apply.
  const link = node?.type === "link" ? (node as Link) : undefined
  const url = link?.url
  const chunk = useSpecialUriContentChunk(url)
  const source = useLinkSource(url)
  const hasCode = useOptionalCodeTRPC() !== null
  const sessionPath = useSessionPath(url)
  // Must stay below the hooks, which React needs in the same order on each render. The chunk
  // replaces the link's words.
  if (chunk) return <SpecialUriContentChunkRendererInternal chunk={chunk} />
  const children = <InsideLinkContext value={true}>{words}</InsideLinkContext>
  const own = resolveDynamicSpecialUriReference(url ?? "")
  if (own?.kind === KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND) {
    const target = parseKnowledgeBaseLinkHref(own.uri)
    // A knowledge URI that does not parse falls through to the cases below.
    if (target) {
      return (
        <KnowledgeAnswerLink url={own.uri} target={target}>
          {children}
        </KnowledgeAnswerLink>
      )
    }
  }
  const libraryDocument = own && parseDoclibUri(own.uri)
  if (libraryDocument) {
    const leads = <AppLink href={documentLibraryHref(libraryDocument)}>{children}</AppLink>
    return source ? <SourceTooltip reference={source}>{leads}</SourceTooltip> : leads
  }
  if (url !== undefined && sessionPath !== null) {
    return (
      <AppLink href={sessionPath}>
        <SessionLinkTitle href={url}>{children}</SessionLinkTitle>
      </AppLink>
    )
  }
  // CodeLinkText is mounted only where the code procedures are provided.
  const text = hasCode && link ? <CodeLinkText link={link}>{children}</CodeLinkText> : children
  if (!source) {
    return (
      <AssistantLink url={url} {...linkProps}>
        {text}
      </AssistantLink>
    )
  }
  return (
    <SourceTooltip reference={source}>
      {isAFP(source) ? (
        <ReferenceLink reference={source}>{text}</ReferenceLink>
      ) : (
        <MessageLink tabIndex={0} {...linkProps}>
          {text}
        </MessageLink>
      )}
    </SourceTooltip>
  )
}
