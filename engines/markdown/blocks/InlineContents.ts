import { type InlineContext, InlineText } from "../inline/InlineText.ts"
import type { BlockNode } from "../MarkdownNode.ts"
import { setChildren } from "../NodeList.ts"
import type { Container } from "./Container.ts"
import type { ReferenceDefinition } from "./definitions.ts"
import { InlineSections } from "./InlineSections.ts"

/**
 * The inline content of finished blocks. It is read at the end of each step, when every definition of
 * the text so far is known, and again when a definition comes later that it refers to.
 */
export class InlineContents implements InlineContext {
  readonly gfmExtensions: boolean
  readonly mathExtensions: boolean
  readonly #definitions = new Map<string, ReferenceDefinition>()
  readonly #footnotes = new Map<string, { identifier: string; label: string }>()
  #unread: InlineContent[] = []
  readonly #readersOfLabel = new Map<string, InlineContent[]>()
  #newLabels = new Set<string>()
  #canGrow = true
  readonly #expectedNotes = new Set<string>()

  constructor(options: { gfmExtensions: boolean; mathExtensions: boolean }) {
    this.gfmExtensions = options.gfmExtensions
    this.mathExtensions = options.mathExtensions
  }

  findDefinition = (label: string): ReferenceDefinition | undefined => this.#definitions.get(label)

  /** As long as more text may come, a numbered note counts as one that will be written. */
  findFootnote = (label: string): { identifier: string; label: string } | undefined => {
    const known = this.#footnotes.get(label)
    if (known || !this.#canGrow || !/^\^\d{1,3}$/.test(label)) return known
    const expected = { identifier: label.slice(1), label: label.slice(1) }
    this.#expectedNotes.add(label)
    return expected
  }

  /** The first definition of a label wins. `earlier` is what `definition` was before its last line. */
  define(
    definition: ReferenceDefinition,
    earlier: ReferenceDefinition | null
  ): ReferenceDefinition {
    const { normalizedLabel, title } = definition
    if (earlier?.title === title) return earlier
    const known = this.#definitions.get(normalizedLabel)
    if (!known || known === earlier) {
      this.#definitions.set(normalizedLabel, definition)
      this.#newLabels.add(normalizedLabel)
    }
    return definition
  }

  defineFootnote(identifier: string, label: string): void {
    const key = `^${identifier}`
    if (this.#footnotes.has(key)) return
    this.#footnotes.set(key, { identifier, label })
    // References to an expected note look like this already.
    if (!this.#expectedNotes.delete(key)) this.#newLabels.add(key)
  }

  /** No more text comes: what refers to notes that nobody has written is text. */
  finish(): void {
    this.#canGrow = false
    for (const label of this.#expectedNotes) this.#newLabels.add(label)
    this.#expectedNotes.clear()
    this.read()
  }

  /** Adds a finished block with the inline content of `text`. */
  add(parent: Container, block: BlockNode, text: string): void {
    this.#unread.push({ parent, index: parent.add(block), block, text })
  }

  /**
   * Adds a finished block whose content was shown while it grew: `inline` has read all but `rest`.
   * Without a change since then, `shown` stays the block.
   */
  addShown(
    parent: Container,
    block: BlockNode,
    text: string,
    { inline, rest, shown }: { inline: InlineText; rest: string; shown?: BlockNode | null }
  ): void {
    setChildren(block, inline.finish(rest))
    const finished = shown && shown.children === block.children ? shown : block
    const content = { parent, index: parent.add(finished), block: finished, text }
    this.#remember(inline.labels, content)
  }

  /** Reads what is new. Nothing of it was handed out yet, so the blocks can still take their children. */
  read(): void {
    const unread = this.#unread
    this.#unread = []
    const upToDate = new Set<InlineContent>()
    for (const content of unread) {
      const inline = new InlineText(this)
      setChildren(content.block, inline.finish(content.text))
      if (inline.labels) upToDate.add(content)
      this.#remember(inline.labels, content)
    }
    if (this.#newLabels.size > 0) this.#readAgain(upToDate)
  }

  #readAgain(upToDate: ReadonlySet<InlineContent>): void {
    const labels = this.#newLabels
    this.#newLabels = new Set()
    const changed = new Set<InlineContent>()
    for (const label of labels) {
      for (const content of this.#readersOfLabel.get(label) ?? []) {
        if (!upToDate.has(content)) changed.add(content)
      }
    }
    for (const content of changed) {
      if (content.sections) content.sections.update(labels)
      else content.sections = new InlineSections(content.text, this)
      content.block = setChildren({ ...content.block }, content.sections.join())
      content.parent.replace(content.index, content.block)
    }
  }

  #remember(labels: ReadonlySet<string> | null, content: InlineContent): void {
    for (const label of labels ?? []) {
      const readers = this.#readersOfLabel.get(label)
      if (readers) readers.push(content)
      else this.#readersOfLabel.set(label, [content])
    }
  }
}

interface InlineContent {
  readonly parent: Container
  readonly index: number
  block: BlockNode
  readonly text: string
  /** Its text once it had to be read again. */
  sections?: InlineSections
}
