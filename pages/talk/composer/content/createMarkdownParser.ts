/*
 * Couples a markdown-it tokenizer, cut down to the wanted rules, with a table that maps its tokens
 * to nodes and marks of the given schema. Text passes the tokenizer first, where an added core
 * rule puts in empty paragraphs, and then the ProseMirror parser, whose finished tree is walked
 * once more for deep headings. Tokenizer rules and token table must change together, because the
 * parser throws on a token that has no entry.
 */
import createMarkdownIt, { type MarkdownIt, type StateCore, type Token } from "markdown-it"
import insertPlugin from "markdown-it-ins"
import { defaultMarkdownParser, MarkdownParser } from "prosemirror-markdown"
import { Fragment, type Node, type Schema } from "prosemirror-model"
import { sanitizeMarkdownUrl } from "#engines/markdown/index.ts"
import type { AllowUrl } from "../../../editors/rich-text/index.ts"

/** Reads markdown into what the schema can hold. */
export function createMarkdownParser(schema: Schema, allowUrl?: AllowUrl): MarkdownParser {
  // Both rules are disabled in the tokenizer, so no such token arrives and the schema needs no
  // node for them.
  const { hr: _rule, image: _picture, ...tokens } = defaultMarkdownParser.tokens
  return new ComposerMarkdownParser(schema, createTokenizer(allowUrl), {
    ...tokens,
    // Lists are always written tight, so they are all read alike.
    bullet_list: { block: "bullet_list", attrs: { tight: true } },
    ordered_list: {
      block: "ordered_list",
      // markdown-it sets `start` only on lists that don't begin with 1, hence the fallback.
      getAttrs: (token) => ({ order: Number(token.attrGet("start") ?? 1), tight: true })
    },
    softbreak: { node: "hard_break" },
    s: { mark: "strikethrough" },
    ins: { mark: "underline" },
    table: { block: "table" },
    thead: { ignore: true },
    tbody: { ignore: true },
    tr: { block: "table_row" },
    th: { block: "table_header" },
    td: { block: "table_cell" }
  })
}

class ComposerMarkdownParser extends MarkdownParser {
  override parse(text: string, markdownEnv?: object): Node {
    return normalizeUnsupportedHeadings(super.parse(text, markdownEnv))
  }
}

function createTokenizer(allowUrl: AllowUrl | undefined): MarkdownIt {
  const tokenizer = createMarkdownIt("commonmark", {
    html: false,
    linkify: false,
    typographer: false
  })
    .disable(["code", "hr", "image", "lheading"])
    .enable(["strikethrough", "table"])
    .use(insertPlugin)
  tokenizer.validateLink = (url) => sanitizeMarkdownUrl(url, allowUrl) !== null
  tokenizer.core.ruler.after("block", "empty_paragraphs", restoreEmptyParagraphs)
  return tokenizer
}

/** One blank line parts two blocks. Every further one is an empty paragraph that somebody wrote. */
function restoreEmptyParagraphs(state: StateCore): void {
  const lines = state.src.split("\n")
  const tokens: Token[] = []
  for (const token of state.tokens) {
    // Only opening or self-contained tokens at the top level count, so blank lines inside lists
    // and quotes add nothing, nor do those before the first block.
    if (token.level === 0 && token.nesting >= 0 && token.map && tokens.length > 0) {
      for (let extra = countBlankLinesAbove(lines, token.map[0]) - 1; extra > 0; extra--) {
        tokens.push(
          new state.Token("paragraph_open", "p", 1),
          new state.Token("paragraph_close", "p", -1)
        )
      }
    }
    tokens.push(token)
  }
  state.tokens = tokens
}

function countBlankLinesAbove(lines: readonly string[], line: number): number {
  let first = line
  while (first > 0 && !lines[first - 1]?.trim()) first--
  return line - first
}

/** Headings end at the third level. Deeper ones stay as they were typed. */
function normalizeUnsupportedHeadings(node: Node): Node {
  const { heading, paragraph } = node.type.schema.nodes
  if (node.type === heading && node.attrs.level > 3) {
    // A level 4 heading "a" becomes the paragraph "#### a". An empty one becomes "####", without a
    // space at its end.
    const mark = "#".repeat(node.attrs.level as number) + (node.childCount > 0 ? " " : "")
    const text = node.type.schema.text(mark)
    return paragraph!.create(null, Fragment.from(text).append(node.content))
  }
  if (node.isTextblock || node.isLeaf) return node
  const children = node.children.map(normalizeUnsupportedHeadings)
  const isSame = children.every((child, index) => child === node.child(index))
  return isSame ? node : node.copy(Fragment.from(children))
}
