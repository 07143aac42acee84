import { createContext, useContext, type MouseEvent } from "react"
import type { Link } from "#engines/markdown/index.ts"
import {
  getKnowledgeHref,
  isKnowledgeMetadataUri,
  toKnowledgeRoutePath
} from "../../../parts/knowledge/index.ts"
import type { MarkdownElementProps } from "../../../parts/markdown/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { MessageLink } from "../../message-parts/index.ts"
import { resolveKnowledgeLink, type KnowledgeLink } from "./resolveKnowledgeLink.ts"

export interface KnowledgeLinks {
  /** Of the document, from the root on. */
  readonly path: string
  readonly onOpen: (link: KnowledgeLink) => void
  /** Shows a heading of the same document. */
  readonly onShowHeading: (hash: string) => void
}

export const KnowledgeLinksContext = createContext<KnowledgeLinks | null>(null)

/** A link in a document: to one of its headings, to another document, or out of the knowledge. */
export function KnowledgeTextLink({
  node,
  href,
  children,
  ...linkProps
}: MarkdownElementProps<"a">) {
  const links = useContext(KnowledgeLinksContext)
  const url = node?.type === "link" ? (node as Link).url.trim() : ""
  // A note for the assistant.
  if (isKnowledgeMetadataUri(url)) return null
  if (links && url.startsWith("#")) {
    return (
      <a href={url} onClick={follow(() => links.onShowHeading(url.slice(1)))}>
        {children}
      </a>
    )
  }
  const link = links && resolveKnowledgeLink(url, links.path)
  if (link) {
    return (
      <a
        href={getKnowledgeHref(toKnowledgeRoutePath(link.target.path), link.hash)}
        onClick={follow(() =>
          link.target.path === links.path ? links.onShowHeading(link.hash) : links.onOpen(link)
        )}
      >
        {children}
      </a>
    )
  }
  if (url.startsWith("/") && !url.startsWith("//")) return <AppLink href={url}>{children}</AppLink>
  // Whatever else has no scheme names no place.
  return (
    <MessageLink {...linkProps} href={URL.canParse(url) ? href : undefined}>
      {children}
    </MessageLink>
  )
}

const follow =
  (open: () => void) =>
  (event: MouseEvent): void => {
    event.preventDefault()
    open()
  }
