import { useCallback, useMemo, useRef } from "react"
import { parseMarkdown } from "#engines/markdown/index.ts"
import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  HEADING_IDS_TRANSFORM,
  HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM,
  HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM,
  type MarkdownComponents
} from "../../../parts/markdown/index.ts"
import { KnowledgeLinksContext, KnowledgeTextLink } from "./KnowledgeTextLink.tsx"
import { LongMarkdown } from "./LongMarkdown.tsx"
import type { KnowledgeLink } from "./resolveKnowledgeLink.ts"

const transforms = [
  HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM,
  HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM,
  HEADING_IDS_TRANSFORM
]
const components: MarkdownComponents = { a: KnowledgeTextLink }

/** Finds the text of a document, of which passages can be commented on. */
export const KNOWLEDGE_TEXT_SELECTOR = "[data-knowledge-text]"

export interface KnowledgeTextProps {
  /** Markdown. */
  readonly content: string
  /** Of the document, from the root on. */
  readonly path: string
  /** The id of the heading that is shown first. */
  readonly hash?: string
  /** Keep the same function. */
  readonly onOpen: (link: KnowledgeLink) => void
}

/** A document to be read. What it keeps for the assistant is hidden. */
export function KnowledgeText({ content, path, hash = "", onOpen }: KnowledgeTextProps) {
  const text = useRef<HTMLDivElement>(null)
  const root = useMemo(() => parseMarkdown(content, { unstable_transforms: transforms }), [content])
  const showHeading = useCallback((wanted: string): boolean => {
    const heading = findHeading(text.current, wanted)
    heading?.scrollIntoView({ block: "start" })
    return heading !== undefined
  }, [])
  const links = useMemo(
    () => ({ path, onOpen, onShowHeading: (wanted: string) => void showHeading(wanted) }),
    [path, onOpen, showHeading]
  )
  /** Whoever has scrolled on since is left where they are. */
  const shownHash = useRef("")
  const showFirst = useSivoStableCallback(() => {
    if (hash !== "" && shownHash.current !== hash && showHeading(hash)) shownHash.current = hash
  })
  return (
    <div ref={text} data-knowledge-text="" className="select-text">
      <KnowledgeLinksContext value={links}>
        <LongMarkdown root={root} components={components} onDrawn={showFirst} />
      </KnowledgeLinksContext>
    </div>
  )
}

function findHeading(text: HTMLElement | null, hash: string): Element | undefined {
  const wanted = new Set([hash, decodeUriText(hash)])
  return [...(text?.querySelectorAll("[id]") ?? [])].find(({ id }) => wanted.has(id))
}
