import type {
  DocxDocument,
  FootnoteDef,
  Hyperlink,
  ImageDef,
  NumberingInstance,
  Paragraph,
  ParagraphProperties,
  Run,
  RunContent,
  RunProperties,
  Table as WordTable
} from "@cj-tech-master/excelts/word"
import {
  extractPlainText,
  sanitizeMarkdownUrl,
  type BlockNode,
  type Code,
  type FootnoteDefinition,
  type List,
  type PhrasingNode,
  type Root,
  type Table
} from "#engines/markdown/index.ts"
import { isRightToLeft, splitByDirection } from "./splitByDirection.ts"
import {
  BOLD,
  BULLETS,
  CODE,
  DEEPEST_LIST,
  defaults,
  FORMULA,
  INDENT,
  ITALIC,
  NUMBERS,
  numberings,
  section,
  styles
} from "./wordStyles.ts"

export interface WordPicture {
  readonly svg: Uint8Array
  /** For programs that know no SVG. */
  readonly png: Uint8Array
  /** In EMU, as `height`. */
  readonly width: number
  readonly height: number
}

type Block = Paragraph | WordTable

/** Where a block stands. */
interface Place {
  /** The style of its plain paragraphs. */
  readonly style: string
  /** How many lists it stands in. */
  readonly lists: number
}

/** Writes one text as a document of a word processor, as the app reads it. */
export class WordWriter {
  /** By the source of their diagrams. */
  readonly #pictures: ReadonlyMap<string, WordPicture>
  readonly #images: ImageDef[] = []
  readonly #lists: NumberingInstance[] = [{ numId: BULLETS, abstractNumId: BULLETS }]
  /** Notes by their names, in the order in which the text comes to them. */
  readonly #noteIds = new Map<string, number>()

  constructor(pictures: ReadonlyMap<string, WordPicture>) {
    this.#pictures = pictures
  }

  write(root: Root): DocxDocument {
    const body = this.#blocks(root.children, { style: "Normal", lists: 0 })
    const footnotes = this.#notes(root)
    return {
      body,
      sectionProperties: section,
      docDefaults: defaults,
      styles,
      abstractNumberings: numberings,
      numberingInstances: this.#lists,
      ...(footnotes.length > 0 && { footnotes }),
      ...(this.#images.length > 0 && { images: this.#images })
    }
  }

  #blocks(blocks: readonly BlockNode[], place: Place): Block[] {
    return blocks.flatMap((block) => this.#block(block, place))
  }

  #block(block: BlockNode, place: Place): Block[] {
    const indent = place.lists > 0 ? { indent: { left: INDENT * place.lists } } : {}
    switch (block.type) {
      case "paragraph":
        return [this.#paragraph(block.children, { style: place.style, ...indent })]
      case "heading":
        return [this.#paragraph(block.children, { style: `Heading${block.depth}`, ...indent })]
      case "blockquote":
        return this.#blocks(block.children, { ...place, style: "Quote" })
      case "list":
        return this.#list(block, place)
      case "code":
        return [this.#code(block, indent)]
      case "math":
        return [
          toParagraph([toRun(block.value, FORMULA)], { style: place.style, alignment: "center" })
        ]
      case "html":
        return block.value.startsWith("<!--")
          ? []
          : [toParagraph([toRun(block.value)], { style: place.style, ...indent })]
      case "table":
        // Without a paragraph between them two tables would become one.
        return [this.#table(block), toParagraph([], { style: "TableText" })]
      case "thematicBreak":
        return [toParagraph([], { borders: { bottom: { style: "single", size: 6, space: 1 } } })]
      default:
        // Notes have their own place, and rows, cells and items come with what holds them.
        return []
    }
  }

  #list({ ordered, start, spread, children }: List, { style, lists }: Place): Block[] {
    const level = Math.min(lists, DEEPEST_LIST)
    const numId = ordered ? this.#startNumbers(level, start ?? 1) : BULLETS
    const inside = { style: style === "Normal" ? "ListParagraph" : style, lists: lists + 1 }
    return children.flatMap(({ checked, children: blocks }) => {
      const [first, ...others] = blocks
      const opening = first?.type === "paragraph" ? first.children : []
      const task = checked === null ? [] : [toRun(checked ? "☑\t" : "☐\t")]
      const {
        children: runs,
        properties,
        type
      } = this.#paragraph(opening, {
        style: inside.style,
        contextualSpacing: !spread,
        ...(checked === null
          ? { numbering: { numId, level } }
          : { indent: { left: INDENT * (level + 1), hanging: INDENT } })
      })
      return [
        { type, properties: properties!, children: [...task, ...runs] },
        ...this.#blocks(first?.type === "paragraph" ? others : blocks, inside)
      ]
    })
  }

  /** Each list counts for itself. */
  #startNumbers(level: number, startOverride: number): number {
    const numId = NUMBERS + this.#lists.length
    this.#lists.push({ numId, abstractNumId: NUMBERS, overrides: [{ level, startOverride }] })
    return numId
  }

  #code({ value }: Code, properties: ParagraphProperties): Paragraph {
    const picture = this.#pictures.get(value.trim())
    return picture
      ? toParagraph([this.#picture(picture)], properties)
      : toParagraph([toRun(value)], { style: "Code", ...properties })
  }

  #picture({ svg, png, width, height }: WordPicture): Run {
    const drawingId = this.#images.length + 1
    const rId = `picture${drawingId}`
    const fileName = `${rId}.svg`
    this.#images.push({ data: svg, fallbackData: png, mediaType: "svg", fileName, rId })
    return { content: [{ type: "image", rId, width, height, drawingId, name: rId }] }
  }

  #table({ align, children: rows }: Table): WordTable {
    const words = rows.flatMap(({ children }) => children).map((cell) => cell.children)
    const line = { style: "single", size: 4, color: "BFBFBF" } as const
    return {
      type: "table",
      properties: {
        width: { type: "pct", value: 5000 },
        layout: "autofit",
        borders: { top: line, bottom: line, left: line, right: line, insideH: line, insideV: line },
        visuallyRightToLeft: isRightToLeft(words.map(extractPlainText).join(" "))
      },
      rows: rows.map(({ children: cells }, row) => ({
        // The head stands on each page, and no row on two.
        properties: { tableHeader: row === 0, cantSplit: true },
        cells: cells.map(({ children }, column) => ({
          content: [
            this.#paragraph(
              children,
              { style: "TableText", alignment: align[column] ?? "start" },
              row === 0 ? BOLD : {}
            )
          ]
        }))
      }))
    }
  }

  /** Notes may lead to further ones, which join the end. */
  #notes({ children }: Root): FootnoteDef[] {
    const definitions = new Map(
      children
        .filter((block): block is FootnoteDefinition => block.type === "footnoteDefinition")
        .map((note) => [note.identifier, note.children])
    )
    const notes: FootnoteDef[] = []
    for (const [name, id] of this.#noteIds) {
      const blocks = this.#blocks(definitions.get(name) ?? [], { style: "FootnoteText", lists: 0 })
      const [first, ...others] = blocks.flatMap(listParagraphs)
      const { children: runs, ...paragraph } = first ?? toParagraph([], {})
      notes.push({ id, content: [{ ...paragraph, children: [noteMark, ...runs] }, ...others] })
    }
    return notes
  }

  #paragraph(
    nodes: readonly PhrasingNode[],
    properties: ParagraphProperties,
    look: RunProperties = {}
  ): Paragraph {
    const bidi = isRightToLeft(extractPlainText(nodes))
    const runs = this.#runs(nodes, look, bidi)
    if (!bidi) return toParagraph(runs, properties)
    const { alignment } = properties
    return toParagraph(runs, {
      ...properties,
      bidi,
      // Word calls the side where lines begin the left one.
      ...(alignment === "left" && { alignment: "right" }),
      ...(alignment === "right" && { alignment: "left" })
    })
  }

  #runs(nodes: readonly PhrasingNode[], look: RunProperties, bidi: boolean): (Run | Hyperlink)[] {
    return nodes.flatMap((node) => {
      switch (node.type) {
        case "text":
          return toRuns(node.value.replaceAll("\n", " "), look, bidi)
        case "strong":
          return this.#runs(node.children, { ...look, ...BOLD }, bidi)
        case "emphasis":
          return this.#runs(node.children, { ...look, ...ITALIC }, bidi)
        case "delete":
          return this.#runs(node.children, { ...look, strike: true }, bidi)
        case "inlineCode":
          return toRun(node.value, { ...look, ...CODE })
        case "inlineMath":
          return toRun(node.value, { ...look, ...FORMULA })
        case "break":
          return toRun("\n")
        case "html":
          if (/^<br\s*\/?>$/i.test(node.value)) return toRun("\n")
          return node.value.startsWith("<!--") ? [] : toRun(node.value, look)
        case "link":
          return toLink(node.url, this.#runs(node.children, { ...look, ...LINK }, bidi))
        case "image":
          // Fetching it would tell its server who exports.
          return toLink(node.url, toRuns(node.alt || node.url, { ...look, ...LINK }, bidi))
        case "footnoteReference":
          return this.#noteReference(node.identifier)
        default:
          return []
      }
    })
  }

  #noteReference(name: string): Run {
    const id = this.#noteIds.get(name) ?? this.#noteIds.size + 1
    this.#noteIds.set(name, id)
    return { properties: { style: "FootnoteReference" }, content: [{ type: "footnoteRef", id }] }
  }
}

const LINK: RunProperties = { color: "0563C1", underline: "single" }

/** Stands before the note itself. */
const noteMark: Run = {
  properties: { style: "FootnoteReference" },
  content: [{ type: "opaqueRun", rawXml: "<w:footnoteRef/>" }]
}

const toParagraph = (
  children: readonly (Run | Hyperlink)[],
  properties: ParagraphProperties
): Paragraph => ({ type: "paragraph", properties, children })

/** Lines and tabs are no text there. */
const toRun = (text: string, properties: RunProperties = {}): Run => ({
  properties,
  content: text
    .split(/(\n|\t)/)
    .filter((part) => part !== "")
    .map((part): RunContent =>
      part === "\n"
        ? { type: "break" }
        : part === "\t"
          ? { type: "tab" }
          : { type: "text", text: part }
    )
})

const toRuns = (text: string, look: RunProperties, bidi: boolean): Run[] =>
  splitByDirection(text, bidi).map((stretch) =>
    toRun(stretch.text, stretch.isRightToLeft ? { ...look, rightToLeft: true } : look)
  )

/** A link holds no other one, such as that of a picture. */
function toLink(address: string, content: readonly (Run | Hyperlink)[]): (Run | Hyperlink)[] {
  const children = content.flatMap((part) => ("children" in part ? part.children : [part]))
  const url = sanitizeMarkdownUrl(address)
  // Elsewhere a place within the app leads nowhere.
  return url && URL.canParse(url) ? [{ type: "hyperlink", url, children }] : children
}

const listParagraphs = (block: Block): readonly Paragraph[] =>
  block.type === "paragraph"
    ? [block]
    : block.rows.flatMap(({ cells }) =>
        cells.flatMap(({ content }) => content.flatMap(listParagraphs))
      )
