import { MarkdownSerializer } from "prosemirror-markdown"
import type { Mark, Node } from "prosemirror-model"
import { PASTED_TEXT_NODE_NAME, SLASH_NODE_NAME } from "./composerSchema.ts"
import { escapeMarkdown } from "./escapeMarkdown.ts"

type WriteNode = ConstructorParameters<typeof MarkdownSerializer>[0][string]

/** Writes what stands in paragraphs, headings and cells. `markChip` names chips and pasted texts. */
export function createSerializer(markChip: (node: Node) => string): MarkdownSerializer {
  const writeChip: WriteNode = (state, node) => state.write(markChip(node))
  return new MarkdownSerializer(
    { ...nodeWriters, [SLASH_NODE_NAME]: writeChip, [PASTED_TEXT_NODE_NAME]: writeChip },
    markWriters
  )
}

const nodeWriters: Record<string, WriteNode> = {
  paragraph: (state, node) => state.renderInline(node),
  heading: (state, node) => state.renderInline(node),
  table_header: (state, node) => state.renderInline(node),
  table_cell: (state, node) => state.renderInline(node),
  hard_break(state, node, parent, index) {
    const next = parent.maybeChild(index + 1)
    if (!next) return
    if (parent.type.name !== "paragraph") state.write(" ")
    else state.write(isLostAsLineEnd(parent, index) ? "\\\n" : "\n")
  },
  text(state, node, parent, index) {
    if (isAutolink(parent, index)) {
      state.text(node.text ?? "", false)
      return
    }
    const before = parent.maybeChild(index - 1)
    const isParagraph = parent.type.name === "paragraph"
    const place = {
      isBlockEnd: index === parent.childCount - 1,
      isInLink: hasMark(node, "link"),
      isUnderlined: hasMark(node, "underline"),
      isStruck: hasMark(node, "strikethrough")
    }
    const lines = (node.text ?? "").split("\n").map((line, lineIndex) => {
      const isLineStart = lineIndex > 0 || !before || before.type.name === "hard_break"
      return escapeMarkdown(line, { ...place, isLineStart: isParagraph && isLineStart })
    })
    const text = lines.join("\n")
    // A row of "#" at the end would be taken for the end of the heading.
    const isHeadingEnd = parent.type.name === "heading" && place.isBlockEnd
    state.text(isHeadingEnd ? text.replace(/(^|\s)(#+\s*)$/, "$1\\$2") : text, false)
  }
}

/** An empty line would end the paragraph, and blanks before a plain line end are dropped. */
function isLostAsLineEnd(parent: Node, index: number): boolean {
  const { type } = parent.child(index)
  const before = parent.maybeChild(index - 1)
  const isBesideAnother = before?.type === type || parent.maybeChild(index + 1)?.type === type
  return !before || isBesideAnother || /\s$/.test(before.text ?? "")
}

type MarkWriter = ConstructorParameters<typeof MarkdownSerializer>[1][string]

const wrapWith = (sign: string): MarkWriter => ({
  open: sign,
  close: sign,
  mixable: true,
  expelEnclosingWhitespace: true
})

const markWriters: Record<string, MarkWriter> = {
  em: wrapWith("*"),
  strong: wrapWith("**"),
  strikethrough: wrapWith("~~"),
  underline: wrapWith("++"),
  code: {
    open: (_state, _code, parent, index) => codeSigns(parent.child(index).text)[0],
    close: (_state, _code, parent, index) => codeSigns(parent.child(index - 1).text)[1],
    escape: false
  },
  link: {
    open: (_state, _link, parent, index) => (isAutolink(parent, index) ? "<" : "["),
    close(_state, link, parent, index) {
      if (isAutolink(parent, index - 1)) return ">"
      const { href, title } = link.attrs as { readonly href: string; readonly title: string | null }
      return `](${escapeHref(href)}${title ? ` "${title.replace(/["\\&]/g, "\\$&")}"` : ""})`
    },
    mixable: true
  }
}

/** Longer than any row of ticks in the code. One blank at each end is dropped again in reading. */
function codeSigns(code = ""): [string, string] {
  const sign = "`".repeat(longestRun(code, "`") + 1)
  return /^`|`$|^ .*[^ ].* $/.test(code) ? [`${sign} `, ` ${sign}`] : [sign, sign]
}

/** The link shows its own address, which then can stand as it is. */
function isAutolink(parent: Node, index: number): boolean {
  const { text = "", marks } = parent.child(index)
  const link = marks.at(-1)
  return (
    link?.type.name === "link" &&
    !link.attrs.title &&
    text === link.attrs.href &&
    /^[a-z][a-z\d+.-]+:(?!.*xn--)[\w;/?:@&=+$,.!~*'()#-]*$/i.test(text) &&
    !link.isInSet(parent.maybeChild(index + 1)?.marks ?? []) &&
    !link.isInSet(parent.maybeChild(index - 1)?.marks ?? [])
  )
}

function escapeHref(href: string): string {
  return /[\s<>]|^$/.test(href)
    ? `<${href.replace(/[<>\\]/g, "\\$&")}>`
    : href.replace(/[()\\&]/g, "\\$&")
}

function hasMark(node: Node, name: string): boolean {
  return node.marks.some((mark: Mark) => mark.type.name === name)
}

export function longestRun(text: string, sign: string): number {
  let longest = 0
  for (const [run] of text.matchAll(sign === "`" ? /`+/g : /~+/g))
    longest = Math.max(longest, run.length)
  return longest
}
