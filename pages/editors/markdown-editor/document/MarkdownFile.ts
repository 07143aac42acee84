import type { Node } from "prosemirror-model"
import { carryChange } from "./carryChange.ts"
import { lineEnds, readMarkdown, type WrittenBlock } from "./readMarkdown.ts"
import { isEmptyParagraph, writeMarkdown } from "./writeMarkdown.ts"

/** A block of the file, and what it stood below when it was read. */
interface KnownBlock extends WrittenBlock {
  readonly above: Node | null
}

const byteOrderMark = "\uFEFF"

/**
 * A markdown file that is edited as a document. What nobody touched is written as it was, to the byte. A change
 * goes into the lines that it belongs to; only where that would say something else, its block is written anew.
 */
export class MarkdownFile {
  readonly doc: Node
  readonly #text: string
  readonly #start: string
  readonly #rest: string
  readonly #lineEnd: string
  readonly #references: Record<string, unknown>
  /** All that was ever read or written here: an undone deletion brings the same nodes back. */
  readonly #known = new WeakMap<Node, KnownBlock>()
  /** The last document whose every change fitted into the source. */
  #base: readonly KnownBlock[]

  constructor(text: string) {
    this.#text = text
    this.#start = text.startsWith(byteOrderMark) ? byteOrderMark : ""
    const context = { references: {}, isFileStart: true }
    const { doc, blocks, rest } = readMarkdown(text.slice(this.#start.length), context)
    this.doc = doc
    this.#references = context.references
    this.#lineEnd = text.match(lineEnds)?.[0] ?? "\n"
    this.#rest = rest || (blocks.length === 0 ? this.#lineEnd : "")
    this.#base = this.#remember(blocks, null)
  }

  /** The whole text of the file with this document in it. */
  write(doc: Node): string {
    if (doc.eq(this.doc)) return this.#text
    // One that the file has holds what the editor shows nothing of, such as a link without a text.
    const nodes = doc.children.filter((node) => !isEmptyParagraph(node) || this.#known.has(node))
    const places = new Map(this.#base.map(({ node }, index) => [node, index]))
    const base: KnownBlock[] = []
    const written: KnownBlock[] = []
    let readNodes = 0
    let readBlocks = 0
    const addRun = (nodesEnd: number, blocksEnd: number) => {
      const removed = this.#base.slice(readBlocks, blocksEnd)
      const added = nodes.slice(readNodes, nodesEnd)
      const carried = this.#carry(removed, added, written.at(-1)?.node ?? null)
      base.push(...(carried ?? removed))
      written.push(
        ...(carried ?? added.map((node, index) => this.#writeAnew(node, removed[index])))
      )
    }
    nodes.forEach((node, index) => {
      const place = places.get(node)
      if (place === undefined || place < readBlocks) return
      addRun(index, place)
      base.push(this.#base[place]!)
      written.push(this.#base[place]!)
      readNodes = index + 1
      readBlocks = place + 1
    })
    addRun(nodes.length, this.#base.length)
    this.#base = base
    const blocks = written.map((block, index) => this.#join(block, written[index - 1]))
    return this.#start + blocks.join("") + this.#rest
  }

  /** Takes the nodes of a document that says the same for its own. */
  adopt(doc: Node): void {
    const nodes = doc.children.slice(0, this.#base.length)
    const isSame = nodes.every((node, index) => node.eq(this.#base[index]!.node))
    if (nodes.length !== this.#base.length || !isSame) return
    const blocks = this.#base.map(({ before, source }, index) => ({
      node: nodes[index]!,
      before,
      source
    }))
    this.#base = this.#remember(blocks, null)
  }

  /** The blocks with the source that the removed ones had, but for what has changed; null if that fails. */
  #carry(
    removed: readonly KnownBlock[],
    added: readonly Node[],
    above: Node | null
  ): readonly KnownBlock[] | null {
    const [first] = removed
    if (added.length === 0) return []
    if (!first) return null
    const source = removed.map(({ before, source }, index) => (index > 0 ? before : "") + source)
    const before = writeMarkdown(removed.map(({ node }) => node))
    const after = writeMarkdown(added)
    const text = source.join("")
    const plain = text.replace(lineEnds, "\n")
    for (const changed of carryChange(plain, before, after)) {
      const references = { ...this.#references }
      const withLineEnds = restoreLineEnds(changed, text, this.#lineEnd)
      const { blocks } = readMarkdown(withLineEnds, { references, isFileStart: above === null })
      const isRight =
        blocks.length === added.length && writeMarkdown(blocks.map(({ node }) => node)) === after
      if (!isRight) continue
      const sources = blocks.map(({ before, source }, index) => ({
        node: added[index]!,
        before: index > 0 ? before : first.before,
        source
      }))
      const isSameStart = first.node.type === added[0]!.type
      return this.#remember(sources, isSameStart ? first.above : null)
    }
    return null
  }

  #writeAnew(node: Node, replaced: KnownBlock | undefined): KnownBlock {
    const known = this.#known.get(node)
    if (known) return known
    const place = replaced?.node.type === node.type ? replaced : { before: "", above: null }
    return { ...place, node, source: this.#writeNode(node) }
  }

  #writeNode(node: Node): string {
    return writeMarkdown([node]).replaceAll("\n", this.#lineEnd)
  }

  #remember(blocks: readonly WrittenBlock[], above: Node | null): readonly KnownBlock[] {
    return blocks.map((block, index) => {
      const known = { ...block, above: blocks[index - 1]?.node ?? above }
      this.#known.set(block.node, known)
      return known
    })
  }

  /** Without a blank line between them, other neighbours could be read as one. */
  #join({ node, before, source, above }: KnownBlock, previous: KnownBlock | undefined): string {
    if (!previous) return (above ? "" : before) + source
    const isAsRead = above?.type === previous.node.type
    const isParted = before.split(lineEnds).length > 2
    // Below a list, indented code would belong to its last item.
    const isSwallowed = !isAsRead && node.type.name === "code_block" && /^(?: {4}|\t)/.test(source)
    const text = isSwallowed ? this.#writeNode(node) : source
    return (isAsRead && before) || isParted ? before + text : this.#lineEnd.repeat(2) + text
  }
}

/** Each line keeps the end that it had: some files mix them. */
function restoreLineEnds(changed: string, original: string, usual: string): string {
  const ends = original.match(lineEnds) ?? []
  if (ends.every((end) => end === "\n"))
    return ends.length > 0 || usual === "\n" ? changed : changed.replaceAll("\n", usual)
  const old = original.split(lineEnds)
  const lines = changed.split("\n")
  const added = lines.length - old.length
  let same = 0
  while (same < old.length && old[same] === lines[same]) same++
  return lines
    .map((line, index) => {
      if (index === lines.length - 1) return line
      return line + (ends[index < same ? index : Math.max(same, index - added)] ?? ends[0] ?? usual)
    })
    .join("")
}
