import type { Link } from "#engines/markdown/index.ts"
import type { MarkdownElementProps } from "../../../markdown/index.ts"
import { useLinkSource } from "../citations/LinkSources.tsx"
import { SourceTooltip } from "../citations/SourceTooltip.tsx"
import { MessageLink } from "../external-links/MessageLink.tsx"
import {
  SpecialUriContentChunkRendererInternal,
  useSpecialUriContentChunk
} from "../special-uris/SpecialUriContentChunkContext.tsx"

/** A link in an answer: it can place something of the message, and shows the source that it leads to. */
export function AnswerLink({ node, ...linkProps }: MarkdownElementProps<"a">) {
  const url = node?.type === "link" ? (node as Link).url : undefined
  const chunk = useSpecialUriContentChunk(url)
  const source = useLinkSource(url)
  if (chunk) return <SpecialUriContentChunkRendererInternal chunk={chunk} />
  if (!source) return <MessageLink {...linkProps} />
  return (
    <SourceTooltip reference={source}>
      <MessageLink tabIndex={0} {...linkProps} />
    </SourceTooltip>
  )
}
