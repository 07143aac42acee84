/*
 * Turns a parsed Markdown tree into the plain objects that the library packs as a Word file.
 * `write` walks the body first, and on the way blocks become paragraphs and tables, inline nodes
 * become runs, and lists, pictures and notes are collected in private fields. The notes are
 * written from those fields afterwards, and only then is the document put together. The fields are
 * never emptied, so an instance is good for one text.
 */
import type {
  DocxDocument,
  Hyperlink,
  ImageDef,
  NumberingInstance,
  OpaqueParagraphChild,
  Paragraph,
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
  type List,
  type PhrasingNode,
  type Root,
  type Table
} from "#engines/markdown/index.ts"
import { findDiagram } from "../diagrams/findDiagram.ts"
import { isRightToLeft, splitByDirection } from "./splitByDirection.ts"
import { beginWith, toParagraph, type ParagraphLayout } from "./toParagraph.ts"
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
  styles,
  TEXT_WIDTH
} from "./wordStyles.ts"

export interface WordPicture {
  /** Of a drawing. Programs that know no SVG show the other one. */
  readonly svg?: Uint8Array
  readonly png: Uint8Array
  /** In EMU, as `height`. */
  readonly width: number
  readonly height: number
}

export interface WordDrawings {
  /** By the source of their diagrams, and by the address of each that stands in the text itself. */
  readonly pictures: ReadonlyMap<string, WordPicture>
  /** As XML. Null for what is no formula. */
  readonly writeFormula: (source: string, isBlock: boolean) => string | null
}

type Block = Paragraph | WordTable
/** What stands in a line. */
type Piece = Run | Hyperlink | OpaqueParagraphChild

/** Where a block stands. */
interface Place {
  /** The style of its plain paragraphs. */
  readonly style: string
  /** How many lists and quotations it stands in. */
  readonly depth: number
}

/** Writes one text as a document of a word processor, as the app reads it. */
export class WordWriter {
  readonly #drawings: WordDrawings
  /**
   * Grows while blocks are walked. A run refers to its picture by the `rId` given here.
   */
  readonly #images: ImageDef[] = []
  /**
   * Bullets count nothing, so all bulleted lists share this first entry. Each numbered list adds
   * one of its own.
   */
  readonly #lists: NumberingInstance[] = [{ numId: BULLETS, abstractNumId: BULLETS }]
  /**
   * Filled as definitions are met, wherever they stand. A reference may come long before its
   * definition, so the contents are read only after the whole body.
   */
  readonly #notes = new Map<string, readonly BlockNode[]>()
  /** By the notes' names, in the order in which the text comes to them. */
  readonly #noteIds = new Map<string, number>()
  /**
   * Turned on once, between the body and the notes. From then on a reference becomes plain text
   * and gets no id.
   */
  #isInNotes = false

  constructor(drawings: WordDrawings) {
    this.#drawings = drawings
  }

  write(root: Root): DocxDocument {
    // Has to come first: it fills the notes and gives out their ids, on which everything below
    // depends.
    const text = this.#blocks(root.children, { style: "Normal", depth: 0 })
    this.#isInNotes = true
    const footnotes = Array.from(this.#noteIds, ([name, id]) => ({
      id,
      content: this.#note(name, noteMark)
    }))
    // Word shows no note that the text never refers to.
    const others = Array.from(this.#notes.keys()).filter((name) => !this.#noteIds.has(name))
    // The spread of `#images` comes after `body` on purpose: the notes written there can still add
    // pictures, and an earlier look at the length would miss them.
    return {
      body: [...text, ...others.flatMap((name) => this.#note(name, toNoteName(name)))],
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
    const indent = INDENT * place.depth
    switch (block.type) {
      case "paragraph":
        return [this.#paragraph(block.children, { style: place.style, indent })]
      case "heading":
        return [this.#paragraph(block.children, { style: `Heading${block.depth}`, indent })]
      case "blockquote":
        // The style goes down to all plain paragraphs within, and each further level moves them in
        // by one more `INDENT`.
        return this.#blocks(block.children, { style: "Quote", depth: place.depth + 1 })
      case "list":
        return this.#list(block, place)
      case "code":
        return [this.#code(block, indent)]
      case "math":
        return [
          toParagraph([this.#formula(block.value, true)], {
            style: place.style,
            alignment: "center"
          })
        ]
      // Comments vanish. Other markup is shown as the text it was written in, since nothing here
      // interprets it.
      case "html":
        return block.value.startsWith("<!--")
          ? []
          : [toParagraph([toRun(block.value)], { style: place.style, indent })]
      case "table":
        // Without a paragraph between them two tables would become one.
        return [this.#table(block), toParagraph([], { style: "TableText" })]
      case "thematicBreak":
        return [toParagraph([], { style: "Line" })]
      case "footnoteDefinition":
        // Leaves nothing where it stood; `write` places the content later. A second definition of
        // the same name replaces the first.
        this.#notes.set(block.identifier, block.children)
        return []
      default:
        // Rows, cells and items come with what holds them.
        return []
    }
  }

  #list({ ordered, start, spread, children }: List, { style, depth }: Place): Block[] {
    // Lists nested deeper than the numbering knows stay on its last level.
    const level = Math.min(depth, DEEPEST_LIST)
    const numId = ordered ? this.#startNumbers(level, start ?? 1) : BULLETS
    // Only plain text changes to the list's style. Within a quotation or a note the items keep the
    // look of what surrounds them.
    const inside = { style: style === "Normal" ? "ListParagraph" : style, depth: depth + 1 }
    return children.flatMap(({ checked, children: blocks }) => {
      const [first, ...others] = blocks
      // The bullet or number needs a paragraph to stand in. An item that begins with something
      // else, such as code, gets an empty one, and all its blocks follow below.
      const opening = first?.type === "paragraph" ? first.children : []
      const layout = { style: inside.style, isTight: !spread }
      const paragraph =
        checked === null
          ? this.#paragraph(opening, { ...layout, numbering: { numId, level } })
          : beginWith(
              [toRun(checked ? "☑\t" : "☐\t")],
              this.#paragraph(opening, {
                ...layout,
                indent: INDENT * (level + 1),
                hanging: INDENT
              })
            )
      return [paragraph, ...this.#blocks(first?.type === "paragraph" ? others : blocks, inside)]
    })
  }

  /** Each list counts for itself. */
  #startNumbers(level: number, startOverride: number): number {
    // The length is 1 at the start, because of the bullets, so the first list gets `NUMBERS + 1`
    // and the next one `NUMBERS + 2`. This stays unique only while `#lists` never shrinks.
    const numId = NUMBERS + this.#lists.length
    this.#lists.push({ numId, abstractNumId: NUMBERS, overrides: [{ level, startOverride }] })
    return numId
  }

  #formula(source: string, isBlock: boolean): Piece {
    const rawXml = this.#drawings.writeFormula(source, isBlock)
    // What can't be written as a formula keeps its source as text, so nothing is lost.
    return rawXml === null ? toRun(source, FORMULA) : { type: "opaqueParagraphChild", rawXml }
  }

  #code(code: Code, indent: number): Paragraph {
    const picture = findDiagram(this.#drawings.pictures, code)
    return picture
      ? toParagraph([this.#picture(picture)], { indent })
      : toParagraph([toRun(code.value)], { style: "Code", indent })
  }

  #picture({ svg, png, width, height }: WordPicture): Run {
    // Counts from 1 and serves for both ids. A picture shown twice is stored twice, each time
    // under its own name.
    const drawingId = this.#images.length + 1
    const rId = `picture${drawingId}`
    this.#images.push(
      svg
        ? { data: svg, fallbackData: png, mediaType: "svg", fileName: `${rId}.svg`, rId }
        : { data: png, mediaType: "png", fileName: `${rId}.png`, rId }
    )
    return { content: [{ type: "image", rId, width, height, drawingId, name: rId }] }
  }

  #table({ align, children: rows }: Table): WordTable {
    // The plain words serve twice: joined, they decide from which side the columns run, and by
    // their lengths they share out the width.
    const words = rows.map((row) => row.children.map((cell) => extractPlainText(cell.children)))
    return {
      type: "table",
      // All else comes with the style: beside it the library would put the direction in a wrong place.
      properties: {
        style: "Table",
        visuallyRightToLeft: isRightToLeft(words.flat().join(" "))
      },
      columnWidths: chooseColumnWidths(words),
      rows: rows.map(({ children: cells }, row) => ({
        // The head stands on each page, and no row on two.
        properties: { tableHeader: row === 0, cantSplit: true },
        cells: cells.map(({ children }, column) => ({
          content: [
            this.#paragraph(
              children,
              { style: "TableText", alignment: align[column] },
              row === 0 ? BOLD : {}
            )
          ]
        }))
      }))
    }
  }

  #note(name: string, mark: Run): Paragraph[] {
    const blocks = this.#blocks(this.#notes.get(name) ?? [], { style: "FootnoteText", depth: 0 })
    // A note holds paragraphs only, so tables are taken apart into those of their cells. A note
    // without content still gets one paragraph, to carry its mark.
    const [first = toParagraph([]), ...others] = blocks.flatMap(listParagraphs)
    return [beginWith([mark, toRun(" ")], first), ...others]
  }

  #paragraph(
    nodes: readonly PhrasingNode[],
    layout: ParagraphLayout,
    look: RunProperties = {}
  ): Paragraph {
    // Decided once from the words of the whole paragraph and handed down, so that a bold word or a
    // link is split against the same direction as the text around it.
    const bidi = isRightToLeft(extractPlainText(nodes))
    return toParagraph(this.#runs(nodes, look, bidi), { ...layout, isRightToLeft: bidi })
  }

  #runs(nodes: readonly PhrasingNode[], look: RunProperties, bidi: boolean): Piece[] {
    return nodes.flatMap((node) => {
      switch (node.type) {
        case "text":
          // A line feed in the source is only a space to the reader. It has to go here, as `toRun`
          // would make a break of it.
          return toRuns(node.value.replaceAll("\n", " "), look, bidi)
        case "strong":
          // Looks add up on the way down: emphasis within bold text gets both, and the innermost
          // run carries them all.
          return this.#runs(node.children, { ...look, ...BOLD }, bidi)
        case "emphasis":
          return this.#runs(node.children, { ...look, ...ITALIC }, bidi)
        case "delete":
          return this.#runs(node.children, { ...look, strike: true }, bidi)
        case "inlineCode":
          return toRun(node.value, { ...look, ...CODE })
        case "inlineMath":
          return this.#formula(node.value, false)
        case "break":
          return toRun("\n")
        case "html":
          if (/^<br\s*\/?>$/i.test(node.value)) return toRun("\n")
          return node.value.startsWith("<!--") ? [] : toRun(node.value, look)
        case "link":
        case "image": {
          // Pictures are looked up by the address exactly as written, before it is checked as a
          // link.
          const picture = node.type === "image" && this.#drawings.pictures.get(node.url)
          if (picture) return this.#picture(picture)
          const url = findOutsideAddress(node.url)
          const linked = url === null ? look : { ...look, ...LINK }
          const content =
            node.type === "link"
              ? this.#runs(node.children, linked, bidi)
              : // Fetching the picture would tell its server who exports.
                toRuns(node.alt || node.url, linked, bidi)
          // Without an address that works elsewhere the words stay, in the look of the text around
          // them.
          return url === null ? content : toLink(url, content)
        }
        case "footnoteReference":
          return this.#noteReference(node.identifier)
        default:
          return []
      }
    })
  }

  #noteReference(name: string): Run {
    // Word opens no file whose notes have notes.
    if (this.#isInNotes) return toNoteName(name)
    // A note named again keeps its number: after "a" and "b" have got 1 and 2, another "a" gives
    // 1. Setting it anew doesn't move it within the map.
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

const toNoteName = (name: string): Run => toRun(name, { vertAlign: "superscript" })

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

/**
 * Each stretch becomes a run of its own, since the direction is a property of the whole run.
 */
const toRuns = (text: string, look: RunProperties, bidi: boolean): Run[] =>
  splitByDirection(text, bidi).map((stretch) =>
    toRun(stretch.text, stretch.isRightToLeft ? { ...look, rightToLeft: true } : look)
  )

/** A place within the app leads nowhere from elsewhere. */
function findOutsideAddress(address: string): string | null {
  const url = sanitizeMarkdownUrl(address)
  // Parsed without a base, so a relative address such as "/page" or "#part" gives null.
  return url !== null && URL.canParse(url) ? url : null
}

/** A link holds no other one, such as that of a picture, and no formula: that stands between two parts of it. */
function toLink(url: string, content: readonly Piece[]): Piece[] {
  // Ends the recursion below, and keeps a formula at the edge of a link from leaving an empty link
  // beside it.
  if (content.length === 0) return []
  const index = content.findIndex((part) => "rawXml" in part)
  if (index >= 0) {
    // Text, formula, text becomes link, formula, link, both with the same address. The part before
    // holds no formula any more; the part after may, and is split again.
    const [before, after] = [content.slice(0, index), content.slice(index + 1)]
    return [...toLink(url, before), content[index]!, ...toLink(url, after)]
  }
  // An inner link is opened and only its runs are kept, so the outer address wins.
  const children = content.flatMap((part) =>
    "children" in part ? part.children : "content" in part ? [part] : []
  )
  return [{ type: "hyperlink", url, children }]
}

/** Columns with longer cells get more of the page, within reason. */
function chooseColumnWidths(rows: readonly (readonly string[])[]): number[] {
  // The first row sets the number of columns. Each counts as at least 8 characters, so an empty
  // one keeps some room.
  const longest = (rows[0] ?? []).map((_, column) =>
    rows.reduce((length, row) => Math.max(length, row[column]?.length ?? 0), 8)
  )
  // Longest cells of 5 and 100 characters count as 8 and 48, which gives shares of 12 and 52 out
  // of 64: about a fifth and four fifths of the width.
  const shares = longest.map((length) => Math.min(length, 48) + 4)
  const all = shares.reduce((sum, share) => sum + share, 0)
  // Rounded down, so that the columns together are never wider than the text.
  return shares.map((share) => Math.floor((TEXT_WIDTH * share) / all))
}

/**
 * Goes through a table row by row and cell by cell, and into tables within cells, so the reading
 * order is kept.
 */
const listParagraphs = (block: Block): readonly Paragraph[] =>
  block.type === "paragraph"
    ? [block]
    : block.rows.flatMap(({ cells }) =>
        cells.flatMap(({ content }) => content.flatMap(listParagraphs))
      )
