/*
 * Turns stored composer content into React elements without creating an editor. The content is
 * parsed into a ProseMirror document, custom emoji are hydrated, and bare links are retitled if
 * titles are given; the tree is then drawn recursively, with drawChildren and DrawnNode calling
 * each other. The type names handled here have to match the composer's schema.
 */
import type { Mark, Node } from "prosemirror-model"
import { useMemo, type ReactNode } from "react"
import { sanitizeMarkdownUrl } from "#engines/markdown/index.ts"
import { cn } from "../../../base/design-system/index.ts"
import { hydrateCustomEmojiNodes } from "../../../editors/rich-text/index.ts"
import {
  composerBaseSchema,
  CUSTOM_EMOJI_NODE_NAME,
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME
} from "../content/composerSchema.ts"
import type { EditorContent } from "../content/EditorContent.ts"
import { parseEditorContent } from "../content/parseEditorContent.ts"
import { readPlainLines } from "../content/plainLines.ts"
import { ReadOnlyCustomEmojiNodeComponent } from "./CustomEmojiNode.tsx"
import { ReadOnlyPastedTextNode, ReadOnlySlashNode } from "./ReadOnlyNodes.tsx"
import { retitleBareLinks } from "./retitleBareLinks.ts"
import "./editor.css"

export interface ReadOnlyEditorContentProps {
  readonly content: EditorContent
  /** It was written where nothing is formatted. */
  readonly isPlainText?: boolean
  /** What pages are called, by address. */
  readonly linkTitles?: ReadonlyMap<string, string>
  readonly className?: string
}

/** What was written in a composer, as it was seen there. */
export function ReadOnlyEditorContent({
  content,
  isPlainText = false,
  linkTitles,
  className
}: ReadOnlyEditorContentProps) {
  // Parsing is repeated only when an input changes by identity, so a caller that builds a new
  // content array or title map on each render loses the benefit.
  const document = useMemo(() => {
    const parsed = isPlainText
      ? readPlainLines(content, composerBaseSchema)
      : parseEditorContent(content)
    const hydrated = hydrateCustomEmojiNodes(parsed, {}, { assumeShortcodesExist: true })
    return linkTitles ? retitleBareLinks(hydrated, linkTitles) : hydrated
  }, [content, isPlainText, linkTitles])
  return (
    <div className={cn("composer-editor wrap-anywhere whitespace-break-spaces", className)}>
      {drawChildren(document)}
    </div>
  )
}

/**
 * Keys are offsets within the parent: the text hey followed by a hard break and more text gives 0,
 * 3 and 4. The offset also advances past a child that is not drawn, so keys stay unique.
 */
function drawChildren(parent: Node): ReactNode[] {
  const drawn: ReactNode[] = []
  let position = 0
  let before: Node | undefined
  for (const child of parent.children) {
    // A drawn chip brings its space along.
    const node = before?.type.name === SLASH_NODE_NAME ? withoutChipSpace(child) : child
    if (node) drawn.push(<DrawnNode key={position} node={node} />)
    position += child.nodeSize
    before = child
  }
  return drawn
}

/**
 * ReadOnlySlashNode adds this space itself, so leaving it in the following text would show it
 * twice. A text that is nothing but the space disappears, and a longer one loses just that prefix;
 * cut keeps its marks. Nodes without text come back unchanged.
 */
function withoutChipSpace(node: Node): Node | null {
  if (!node.text?.startsWith(INLINE_ATOM_TRAILING_SPACE)) return node
  return node.text === INLINE_ATOM_TRAILING_SPACE
    ? null
    : node.cut(INLINE_ATOM_TRAILING_SPACE.length)
}

/**
 * Blocks that need a plain tag and no attributes.
 */
const blockElements = {
  blockquote: "blockquote",
  bullet_list: "ul",
  list_item: "li",
  table_row: "tr",
  table_header: "th",
  table_cell: "td"
} as const

function DrawnNode({ node }: { readonly node: Node }): ReactNode {
  const { name } = node.type
  switch (name) {
    case "text":
      // Works from the last mark inwards out: with strong before em, the text is wrapped in em
      // first and strong ends up outermost.
      return node.marks.reduceRight(drawMark, node.text as ReactNode)
    case SLASH_NODE_NAME:
      return <ReadOnlySlashNode node={node} />
    case PASTED_TEXT_NODE_NAME:
      return <ReadOnlyPastedTextNode node={node} />
    case CUSTOM_EMOJI_NODE_NAME:
      return <ReadOnlyCustomEmojiNodeComponent node={node} />
    case "hard_break":
      return <br />
    case "paragraph":
      return (
        <p>
          {node.childCount > 0 ? (
            drawChildren(node)
          ) : (
            // The editor's name for it: its styles know an empty line by it.
            <br className="ProseMirror-trailingBreak" />
          )}
        </p>
      )
    case "heading": {
      const Heading = `h${node.attrs.level as 1 | 2 | 3}` as const
      return <Heading>{drawChildren(node)}</Heading>
    }
    case "ordered_list":
      return <ol start={node.attrs.order as number}>{drawChildren(node)}</ol>
    // Takes the text alone, so nothing inside a code block is drawn as a node or a mark.
    case "code_block":
      return (
        <pre>
          <code>{node.textContent}</code>
        </pre>
      )
    case "table":
      return (
        <table>
          <tbody>{drawChildren(node)}</tbody>
        </table>
      )
    default: {
      // The cast hides a missing name. A node type that gets this far needs an entry in the table,
      // since React cannot render an undefined element.
      const Block = blockElements[name as keyof typeof blockElements]
      return <Block>{drawChildren(node)}</Block>
    }
  }
}

/**
 * Every mark of the schema except link needs an entry here, for the same reason as with the
 * blocks.
 */
const markElements = {
  em: "em",
  strong: "strong",
  code: "code",
  underline: "u",
  strikethrough: "s"
} as const

function drawMark(content: ReactNode, { type, attrs }: Mark): ReactNode {
  if (type.name !== "link") {
    const Element = markElements[type.name as keyof typeof markElements]
    return <Element>{content}</Element>
  }
  const href = sanitizeMarkdownUrl(attrs.href as string)
  // An address that the sanitizer turns down costs only the link: its text is still drawn.
  if (href === null) return content
  return (
    <a
      href={href}
      title={(attrs.title as string | null) ?? undefined}
      target="_blank"
      rel="noopener noreferrer"
    >
      {content}
    </a>
  )
}
