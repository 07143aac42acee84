/*
 * Renders a document's tree in which changes are already marked as nodes of their own types. A map
 * of components gives each of these types its element, and a context tells the links inside which
 * document they belong to and how to open their targets.
 */
import { useMemo, type ReactNode } from "react"
import type { Html, MarkdownNode } from "#engines/markdown/index.ts"
import {
  DIFF_BLOCK_NODE_TYPE,
  DIFF_PROPERTY,
  DIFF_WORD_NODE_TYPES,
  type Difference
} from "#shared/records/knowledge/difference.ts"
import type { MarkdownComponents, MarkdownNodeProps } from "../../../parts/markdown/index.ts"
import {
  KnowledgeLinksContext,
  KnowledgeTextLink,
  LongMarkdown
} from "../../../talk/knowledge/index.ts"
import { useOpenKnowledgeLink } from "../reader/useOpenKnowledgeLink.ts"
import "./diffMarks.css"

/** What cannot be marked itself. Notes for the assistant are shown to nobody, changed or not. */
function KnowledgeDiffBlock({ node, children }: MarkdownNodeProps) {
  // A block is hidden only if all its children are comments; one with a comment and some text is
  // shown. An empty list of children counts as all comments and is hidden, while a node without
  // the property is shown.
  const isNote = node.children?.every(isComment) ?? false
  return isNote ? null : (
    <div {...{ [DIFF_PROPERTY]: node.data?.hProperties?.[DIFF_PROPERTY] }}>{children}</div>
  )
}

/**
 * Leading space is ignored, so "  <!-- a -->" is a comment as well.
 */
const isComment = (node: MarkdownNode): boolean =>
  node.type === "html" && (node as Html).value.trimStart().startsWith("<!--")

const KnowledgeAddedDiffWord = ({ children }: { readonly children?: ReactNode }) => (
  <ins>{children}</ins>
)
const KnowledgeRemovedDiffWord = ({ children }: { readonly children?: ReactNode }) => (
  <del>{children}</del>
)

/**
 * The types come from the same shared constants as the tree's format, so the two can't drift
 * apart. Defined outside the component, the map stays the same object from render to render.
 */
const components: MarkdownComponents = {
  a: KnowledgeTextLink,
  [DIFF_BLOCK_NODE_TYPE]: KnowledgeDiffBlock,
  [DIFF_WORD_NODE_TYPES.added]: KnowledgeAddedDiffWord,
  [DIFF_WORD_NODE_TYPES.removed]: KnowledgeRemovedDiffWord
}

export interface KnowledgeDiffTextProps extends Pick<Difference, "root"> {
  /** Of the document. */
  readonly path: string
}

/** A document with its changes marked in it. */
export function KnowledgeDiffText({ root, path }: KnowledgeDiffTextProps) {
  const onOpen = useOpenKnowledgeLink()
  // The memo keeps the context's value the same until path or handler changes; a new object at
  // each render would make every reader of the context render again. Headings have nothing to do
  // here, hence the empty function.
  const links = useMemo(() => ({ path, onOpen, onShowHeading() {} }), [path, onOpen])
  return (
    <div className="knowledge-diff select-text">
      <KnowledgeLinksContext value={links}>
        <LongMarkdown root={root} components={components} />
      </KnowledgeLinksContext>
    </div>
  )
}
