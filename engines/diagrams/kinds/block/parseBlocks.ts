/*
 * Turns the text of a block diagram into a tree of blocks, a flat list of edges and a style book.
 * One scanner moves through the source, and each turn of the main loop tries the statement forms
 * in a fixed order before it falls back to a block with its chain of edges. The `open` stack holds
 * the root and the groups not yet closed, and its top receives new children. The `known` map finds
 * blocks by id, so a later mention updates a block instead of adding a second one.
 */
import { limits, tooDeep, tooMany } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { SourceScanner } from "../../source/SourceScanner.ts"
import { StyleBook } from "../../source/StyleBook.ts"
import { readEdge, type EdgeLook } from "../flowchart/readEdge.ts"
import { readNodeShape } from "../flowchart/readNodeShape.ts"

export interface Block {
  readonly id: string
  label: string
  shape: string
  /** The ways that a block arrow points. */
  readonly arrows: readonly string[]
  readonly span: number
  readonly isSpace: boolean
  /**
   * Zero stands for "auto". The field can change because a "columns" statement is read after its
   * block has been made.
   */
  columns: number
  readonly children: Block[]
}

export interface BlockEdge extends EdgeLook {
  readonly from: string
  readonly to: string
}

export interface BlockDiagram extends DiagramTexts {
  readonly root: Block
  readonly edges: readonly BlockEdge[]
  readonly styles: StyleBook
}

const blanks = /[\s;]*/y
const columns = /columns[^\S\n]+(auto|\d+)/y
/**
 * The lookahead keeps an id such as "spaceship" from being read as this word; `group` and `end`
 * guard themselves the same way.
 */
const space = /space(?::(\d+))?(?![\w-])/y
const group = /block(?::([\w-]+))?(?![\w-])/y
const end = /end(?![\w-])/y
const styling = /(?:classDef|class|style)\s[^\n]*/y
/**
 * A hyphen belongs to an id unless "-", "." or ">" follows it, and "=" unless another "=" does. So
 * "a-b" is one id, while "a--b" stops after "a" and leaves the line for the edge.
 */
const blockId = /(?:[^\s[\](){}<>|"&;:=,~-]|-(?![-.>])|=(?!=))+/y
const blockArrow = /<\[\s*(?:"([^"]*)"|([^\]]*))\s*\]>\s*\(([^)]*)\)/y
const span = /:(\d+)/y

export function parseBlocks(source: PreparedSource): BlockDiagram {
  const { rest, texts } = readTexts(source)
  const scanner = new SourceScanner(rest)
  scanner.take(/\s*block(?:-beta)?/y)
  const styles = new StyleBook()
  const edges: BlockEdge[] = []
  const known = new Map<string, Block>()
  let count = 0
  const make = (id: string, parts: Partial<Block> = {}): Block => {
    // The root is the first block counted, so `limits.items` more can be made before this throws.
    if (count++ > limits.items) throw scanner.error(tooMany)
    return {
      id,
      label: id,
      shape: "rect",
      arrows: [],
      span: 1,
      isSpace: false,
      columns: 0,
      children: [],
      ...parts
    }
  }
  const root = make("")
  const open = [{ block: root, start: 0 }]

  const readBlock = (): Block => {
    const start = scanner.at
    const id = scanner.take(blockId)?.[0]
    if (!id) throw scanner.error("Here a block belongs.", start)
    const arrow = scanner.take(blockArrow)
    const { label, shape } = arrow
      ? { label: arrow[1] ?? arrow[2]!, shape: undefined }
      : readNodeShape(scanner)
    const width = Number(scanner.take(span)?.[1] ?? 1)
    const existing = known.get(id)
    // A later mention may change the label and shape, but the block keeps its place in the tree,
    // its span and its arrows.
    if (existing) {
      existing.label = label ?? existing.label
      existing.shape = shape ?? existing.shape
      return existing
    }
    const arrows = arrow?.[3]!.split(",").map((word) => word.trim()) ?? []
    const block = make(id, { label: label ?? id, shape: shape ?? "rect", arrows, span: width })
    known.set(id, block)
    open.at(-1)!.block.children.push(block)
    return block
  }

  for (;;) {
    scanner.take(blanks)
    if (scanner.isAtEnd) break
    const start = scanner.at
    // The stack includes the root, so this throws at the next statement once `limits.depth` groups
    // are open.
    if (open.length > limits.depth) throw scanner.error(tooDeep)
    const current = open.at(-1)!.block
    const [, wanted] = scanner.take(columns) ?? []
    if (wanted) {
      current.columns = wanted === "auto" ? 0 : Number(wanted)
      continue
    }
    // This has to come before `readBlock`, whose id pattern would accept "class" or "style" as a
    // block.
    const styled = scanner.take(styling)
    if (styled) {
      styles.read(styled[0].trim())
      continue
    }
    const spaced = scanner.take(space)
    if (spaced) {
      const width = Number(spaced[1] ?? 1)
      // The blank in the id keeps it apart from written ids, which cannot contain one.
      current.children.push(make(`space ${start}`, { isSpace: true, span: width }))
      continue
    }
    const grouped = scanner.take(group)
    if (grouped) {
      // Digits after "block:" are a width and not an id: "block:3" spans 3 and gets an id made
      // from its offset. A span written after the label wins over that width.
      const isWidth = /^\d+$/.test(grouped[1] ?? "")
      const id = grouped[1] && !isWidth ? grouped[1] : `block ${start}`
      const { label = "" } = readNodeShape(scanner)
      const width = Number(scanner.take(span)?.[1] ?? (isWidth ? grouped[1] : 1))
      const block = make(id, { label, span: width })
      known.set(id, block)
      current.children.push(block)
      open.push({ block, start })
      continue
    }
    if (scanner.take(end)) {
      // The root has to stay on the stack, since the top is read without a check.
      if (open.length === 1) throw scanner.error('This "end" closes no block.', start)
      open.pop()
      continue
    }
    let from = readBlock()
    // Each target becomes the next source, so "a --> b --> c" gives the edges a to b and b to c.
    for (let look = readEdge(scanner); look; look = readEdge(scanner)) {
      scanner.take(blanks)
      const to = readBlock()
      if (edges.length >= limits.items) throw scanner.error(tooMany)
      edges.push({ ...look, from: from.id, to: to.id })
      from = to
    }
  }
  if (open.length > 1) throw scanner.error('This block has no "end".', open.at(-1)!.start)
  return { ...texts(), root, edges, styles }
}
