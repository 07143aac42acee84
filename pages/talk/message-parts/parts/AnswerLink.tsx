import type { Link } from "#engines/markdown/index.ts"
import { KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/index.ts"
import { parseKnowledgeBaseLinkHref } from "../../../parts/knowledge/index.ts"
import type { MarkdownElementProps } from "../../../parts/markdown/index.ts"
import { useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { useLinkSource } from "../citations/LinkSources.tsx"
import { ReferenceLink } from "../citations/ReferenceLink.tsx"
import { isAFP } from "../citations/referenceLinks.ts"
import { SourceTooltip } from "../citations/SourceTooltip.tsx"
import { MessageLink } from "../external-links/MessageLink.tsx"
import {
  SpecialUriContentChunkRendererInternal,
  useSpecialUriContentChunk
} from "../special-uris/SpecialUriContentChunkContext.tsx"
import { CodeLinkText } from "./CodeLinkText.tsx"
import { KnowledgeAnswerLink } from "./KnowledgeAnswerLink.tsx"

/** A link in an answer: it can place something of the message, and shows the source that it leads to. */
export function AnswerLink({ node, children, ...linkProps }: MarkdownElementProps<"a">) {
  const link = node?.type === "link" ? (node as Link) : undefined
  const url = link?.url
  const chunk = useSpecialUriContentChunk(url)
  const source = useLinkSource(url)
  const hasCode = useOptionalCodeTRPC() !== null
  if (chunk) return <SpecialUriContentChunkRendererInternal chunk={chunk} />
  const document = url?.trim().startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)
    ? parseKnowledgeBaseLinkHref(url)
    : null
  if (url !== undefined && document) {
    return (
      <KnowledgeAnswerLink url={url} path={document.path}>
        {children}
      </KnowledgeAnswerLink>
    )
  }
  const text = hasCode && link ? <CodeLinkText link={link}>{children}</CodeLinkText> : children
  if (!source) return <MessageLink {...linkProps}>{text}</MessageLink>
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
