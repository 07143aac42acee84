import { type Link, type PhrasingNode, OPTIMISTIC_INLINE_DATA } from "../MarkdownNode.ts"
import { type NodeList, setChildren } from "../NodeList.ts"
import type { DelimiterRun } from "./delimiterRuns.ts"
import type { LinkDestination } from "./links.ts"
import { extractPlainText } from "./phrasing.ts"
import { PhrasingBuilder } from "./PhrasingBuilder.ts"

/** An opened "[" or "![". */
export interface Bracket {
  readonly isImage: boolean
  /** Offset of its label in the whole text. */
  readonly start: number
  /** What stands before it. */
  readonly before: PhrasingBuilder
  /** Where its label begins in the events. */
  readonly labelIndex: number
  readonly below: Bracket | null
  readonly depth: number
}

type InlineEvent =
  | { text: string }
  | { readonly run: DelimiterRun }
  /** `source` is set for an autolink, which is no link inside another one. */
  | { readonly node: PhrasingNode; readonly depth: number; readonly source: string | undefined }

/**
 * Inline content with the brackets that may still become links. At first a bracket is text like any
 * other. When it turns out to be a link, the content goes back to the point before it, and what came since
 * is read once more as the label.
 */
export class LinkBuilder {
  readonly #content = new PhrasingBuilder()
  #bracket: Bracket | null = null
  #lastStart = -1
  /** A link was formed here: it makes text of all brackets before it. */
  #linkEnd = 0
  /** What came since the first open bracket. */
  #events = NO_EVENTS

  /** No bracket and no emphasis is open. */
  get isSettled(): boolean {
    return !this.#bracket && this.#content.isSettled
  }

  /** The innermost open bracket. */
  get bracket(): Bracket | null {
    return this.#bracket
  }

  /** Another bracket may open. */
  get canOpen(): boolean {
    return !this.#bracket || this.#bracket.depth < MAX_OPEN_BRACKETS
  }

  addText(text: string): void {
    this.#content.addText(text)
    if (!this.#bracket) return
    const last = this.#events.length > this.#bracket.labelIndex ? this.#events.at(-1) : undefined
    if (last && "text" in last) last.text += text
    else this.#events.push({ text })
  }

  addRun(run: DelimiterRun): void {
    this.#content.addRun(run)
    if (this.#bracket) this.#events.push({ run })
  }

  addNode(node: PhrasingNode, source?: string): void {
    this.#add(node, 0, source)
  }

  /** Opens a bracket whose label begins at `start`. */
  open(start: number, isImage: boolean): void {
    const below = this.#bracket
    const depth = below ? below.depth + 1 : 1
    const text = isImage ? "![" : "["
    const before = this.#content.clone()
    this.#content.addText(text)
    if (!below) this.#events = []
    const labelIndex = this.#events.push({ text })
    this.#bracket = { isImage, start, before, labelIndex, below, depth }
    this.#lastStart = start
  }

  /** The bracket can become a link. */
  isActive({ isImage, start }: Bracket): boolean {
    return isImage || start >= this.#linkEnd
  }

  /** Another bracket was opened after this one: its label names no definition. */
  hasInner({ start }: Bracket): boolean {
    return start !== this.#lastStart
  }

  /** Closes the innermost bracket, which stays text. */
  closeAsText(): void {
    this.#bracket = this.#bracket?.below ?? null
    if (!this.#bracket) this.#events = NO_EVENTS
  }

  /** Makes a link or an image of the innermost bracket. It ends at the offset `end`. */
  closeAsLink(bracket: Bracket, { url, title }: LinkDestination, end: number): void {
    const label = this.#readLabel(bracket)
    const children = label.finish()
    this.#content.goBackTo(bracket.before)
    this.#events.length = bracket.labelIndex - 1
    this.closeAsText()
    const address = title === null ? { url } : { url, title }
    if (bracket.isImage) {
      this.#add({ type: "image", ...address, alt: extractPlainText(children.toArray()) }, 0)
      return
    }
    const link: Link = { type: "link", ...address, children: [] }
    this.#add(setChildren(link, children), label.depth + 1)
    this.#linkEnd = end
  }

  finish(): NodeList<PhrasingNode> {
    return this.#content.finish()
  }

  /**
   * The content while more text may come; `addRest` adds its unfinished end. A label that is being
   * written shows without its brackets, an image not at all.
   */
  preview(
    end: number,
    isAddressOpen: boolean,
    addRest: (content: PhrasingBuilder, isInBrackets: boolean) => void
  ): NodeList<PhrasingNode> {
    const bracket = this.#bracket
    if (bracket && this.isActive(bracket) && end - bracket.start <= LONGEST_HIDDEN_LABEL) {
      const label = this.#readLabel(bracket)
      addRest(label, false)
      const nodes = label.preview()
      if (isAddressOpen || !isNote(nodes)) {
        const content = bracket.before.clone()
        if (!bracket.isImage) addLabel(content, nodes, isAddressOpen)
        return content.preview()
      }
    }
    const content = this.#content.clone()
    addRest(content, true)
    return content.preview()
  }

  #add(node: PhrasingNode, depth: number, source?: string): void {
    this.#content.addNode(node, depth)
    if (this.#bracket) this.#events.push({ node, depth, source })
  }

  /** The content since `bracket`, on its own: nothing outside pairs with it, and it holds no link. */
  #readLabel({ labelIndex }: Bracket): PhrasingBuilder {
    const label = new PhrasingBuilder()
    for (let index = labelIndex; index < this.#events.length; index++) {
      const event = this.#events[index] as InlineEvent
      if ("run" in event) label.addRun(event.run)
      else if ("text" in event) label.addText(event.text)
      else if (event.source !== undefined) label.addText(event.source)
      else label.addNode(event.node, event.depth)
    }
    return label
  }
}

/** More brackets than these are text, so that a text full of them costs no more than another. */
const MAX_OPEN_BRACKETS = 1000

/** So long the bracket before a label stays hidden: longer ones are no links, as a rule. */
const LONGEST_HIDDEN_LABEL = 200

/** The label is a number or a footnote's: most often it stays in its brackets. */
function isNote(label: NodeList<PhrasingNode>): boolean {
  const [node] = label.toArray()
  if (label.length !== 1 || node?.type !== "text") return false
  return node.value.length <= LONGEST_HIDDEN_LABEL && /^(?:\^|\d+$)/.test(node.value)
}

const NO_EVENTS: InlineEvent[] = []

/** A link has no address before it is complete: half of one leads somewhere else. */
function addLabel(
  content: PhrasingBuilder,
  label: NodeList<PhrasingNode>,
  isAddressOpen: boolean
): void {
  const children = label.toArray()
  if (isAddressOpen) {
    content.addNode({ type: "link", url: "", children, data: OPTIMISTIC_INLINE_DATA }, 1)
    return
  }
  for (const child of children) {
    if (child.type === "text") content.addText(child.value)
    else content.addNode(child)
  }
}
