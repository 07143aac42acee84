/**
 * One node of the markdown tree. A tree is never changed once it is handed out: the next one shares
 * every node, array and data record that stayed the same.
 */
export interface MarkdownNode {
  readonly type: string
  readonly children?: readonly MarkdownNode[]
  readonly data?: MarkdownData
}

export interface MarkdownData {
  readonly quorvelMarkdown?: MarkdownFlags
  /** The element that the node renders as, when its type does not say it. */
  readonly hName?: string
  /** Further properties of that element. */
  readonly hProperties?: Readonly<Record<string, unknown>>
}

/** What is not settled about a node while its text still grows. */
export interface MarkdownFlags {
  /** The text has not closed this block yet. */
  readonly unfinished?: boolean
  /** Made ahead of its closing characters: the next chunk may undo it. */
  readonly optimistic?: boolean
}

export interface Root extends MarkdownNode {
  readonly type: "root"
  readonly children: readonly BlockNode[]
}

export interface Paragraph extends MarkdownNode {
  readonly type: "paragraph"
  readonly children: readonly PhrasingNode[]
}

export interface Heading extends MarkdownNode {
  readonly type: "heading"
  readonly depth: number
  readonly children: readonly PhrasingNode[]
}

export interface ThematicBreak extends MarkdownNode {
  readonly type: "thematicBreak"
}

export interface Blockquote extends MarkdownNode {
  readonly type: "blockquote"
  readonly children: readonly BlockNode[]
}

export interface List extends MarkdownNode {
  readonly type: "list"
  readonly ordered: boolean
  /** Number of the first item; null in a bullet list. */
  readonly start: number | null
  /** Blank lines separate the items or what is in them. */
  readonly spread: boolean
  readonly children: readonly ListItem[]
}

export interface ListItem extends MarkdownNode {
  readonly type: "listItem"
  /** Null when the item is no task. */
  readonly checked: boolean | null
  readonly spread: boolean
  readonly children: readonly BlockNode[]
}

export interface Code extends MarkdownNode {
  readonly type: "code"
  readonly lang: string | null
  readonly meta: string | null
  readonly value: string
}

export interface MathBlock extends MarkdownNode {
  readonly type: "math"
  readonly meta: string | null
  readonly value: string
}

export interface Html extends MarkdownNode {
  readonly type: "html"
  readonly value: string
}

export type TableAlignment = "left" | "right" | "center" | null

export interface Table extends MarkdownNode {
  readonly type: "table"
  readonly align: readonly TableAlignment[]
  readonly children: readonly TableRow[]
}

export interface TableRow extends MarkdownNode {
  readonly type: "tableRow"
  readonly children: readonly TableCell[]
}

export interface TableCell extends MarkdownNode {
  readonly type: "tableCell"
  readonly children: readonly PhrasingNode[]
}

export interface FootnoteDefinition extends MarkdownNode {
  readonly type: "footnoteDefinition"
  readonly identifier: string
  readonly label: string
  readonly children: readonly BlockNode[]
}

export interface Text extends MarkdownNode {
  readonly type: "text"
  readonly value: string
}

export interface Break extends MarkdownNode {
  readonly type: "break"
}

export interface Emphasis extends MarkdownNode {
  readonly type: "emphasis" | "strong" | "delete"
  readonly children: readonly PhrasingNode[]
}

export interface Link extends MarkdownNode {
  readonly type: "link"
  readonly url: string
  readonly title?: string
  readonly children: readonly PhrasingNode[]
}

export interface Image extends MarkdownNode {
  readonly type: "image"
  readonly url: string
  readonly title?: string
  readonly alt: string
}

export interface InlineCode extends MarkdownNode {
  readonly type: "inlineCode"
  readonly value: string
}

export interface InlineMath extends MarkdownNode {
  readonly type: "inlineMath"
  readonly value: string
}

export interface FootnoteReference extends MarkdownNode {
  readonly type: "footnoteReference"
  readonly identifier: string
  readonly label: string
}

export type PhrasingNode =
  | Text
  | Break
  | Emphasis
  | Link
  | Image
  | InlineCode
  | InlineMath
  | Html
  | FootnoteReference

export type BlockNode =
  | Paragraph
  | Heading
  | ThematicBreak
  | Blockquote
  | List
  | ListItem
  | Code
  | MathBlock
  | Html
  | Table
  | TableRow
  | TableCell
  | FootnoteDefinition

/** Any node that the parser makes. Transforms may add types of their own. */
export type ParsedNode = Root | BlockNode | PhrasingNode

const OPEN_NODE_FLAGS: MarkdownFlags = { unfinished: true }
/** The data of every open block: one record for all of them. */
export const OPEN_NODE_DATA: MarkdownData = { quorvelMarkdown: OPEN_NODE_FLAGS }

const OPTIMISTIC_INLINE_FLAGS: MarkdownFlags = { optimistic: true }
/** The data of every inline node made ahead of its closing characters. */
export const OPTIMISTIC_INLINE_DATA: MarkdownData = { quorvelMarkdown: OPTIMISTIC_INLINE_FLAGS }
