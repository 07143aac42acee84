import {
  type Emphasis,
  type PhrasingNode,
  type Text,
  OPTIMISTIC_INLINE_DATA
} from "../MarkdownNode.ts"
import { NodeList, setChildren } from "../NodeList.ts"
import type { DelimiterRun } from "./delimiterRuns.ts"

/** Emphasis inside emphasis goes this deep; what would go deeper keeps its markers as text. */
const MAX_INLINE_NESTING_DEPTH = 32
/** Two markers make one level: longer runs are text. */
const LONGEST_RUN = 2 * MAX_INLINE_NESTING_DEPTH
/** No strikethrough reaches over more runs of another length: each preview looks for it again. */
const MAX_TILDES_BETWEEN = 100

/**
 * Puts inline content together from left to right and pairs the delimiter runs on the way.
 *
 *     one **two _three      "one "  <-  opener **  <-  "two "  <-  opener _  <-  "three"
 *
 * What stands between two unpaired openers is a content of its own, so a closer takes the content
 * after its opener and is done. Contents and openers never change, so a copy of the builder costs
 * nothing, and the text can be taken up again from any earlier point.
 */
export class PhrasingBuilder {
  /** What stands after the last opener. */
  #content = NO_CONTENT
  /**
   * The same after the last opener that a preview closes ahead. Strikethrough never is, so its markers are
   * text here.
   */
  #level = NO_CONTENT
  #opener: Opener | null = null

  clone(): PhrasingBuilder {
    const copy = new PhrasingBuilder()
    copy.goBackTo(this)
    return copy
  }

  /** Takes the text up where `builder`, an earlier copy, left it. */
  goBackTo(builder: PhrasingBuilder): void {
    this.#content = builder.#content
    this.#level = builder.#level
    this.#opener = builder.#opener
  }

  /** No opener is without its closer. */
  get isSettled(): boolean {
    return this.#opener === null
  }

  /** How deep the nodes since the last opener are nested. */
  get depth(): number {
    return this.#content.depth
  }

  addText(text: string): void {
    this.#change((content) => withText(content, text))
  }

  addNode(node: PhrasingNode, depth = 0): void {
    this.#change((content) => withNode(content, node, depth))
  }

  addRun(run: DelimiterRun): void {
    let rest = run.length
    if (run.canClose && rest <= LONGEST_RUN) {
      rest = run.marker === "~" ? this.#closeStrikethrough(run) : this.#closeEmphasis(run)
    }
    if (rest === 0) return
    const isText = rest > LONGEST_RUN || isLongTildeRun(run)
    if (run.canOpen && !isText) this.#open(run, rest, kindOf(run))
    else this.addText(run.marker.repeat(rest))
  }

  /** An opener of at least `length` markers is still without its closer. */
  hasOpener(marker: string, length: number): boolean {
    let opener = this.#opener
    // Deeper ones are shown as text anyway.
    for (let depth = 0; opener && depth < MAX_INLINE_NESTING_DEPTH; depth++) {
      if (opener.run.marker === marker && opener.length >= length) return true
      opener = opener.below
    }
    return false
  }

  /** The content of a text that ends here: markers without a partner are text. */
  finish(): NodeList<PhrasingNode> {
    this.#setContent(this.#contentAfter(null))
    this.#opener = null
    return listOf(this.#content)
  }

  /** The content of a text that goes on: each opener holds what follows it, as if it were closed. */
  preview(): NodeList<PhrasingNode> {
    let content = this.#level
    for (let opener = levelOpener(this.#opener); opener; opener = levelOpener(opener.below)) {
      const { run, length, level } = opener
      const markers = run.marker.repeat(length)
      const depth = content.depth + Math.ceil(length / 2)
      if (depth > MAX_INLINE_NESTING_DEPTH) {
        return shownList(joined(textBefore(opener), markers, content))
      }
      const inside = shownList(content)
      if (inside.length === 0) content = withText(level, markers)
      else {
        const nodes = shownList(level).endWith(closedAhead(length, inside))
        content = { nodes, text: "", depth: Math.max(level.depth, depth) }
      }
    }
    return shownList(content)
  }

  #setContent(content: Content): void {
    this.#content = content
    this.#level = content
  }

  #change(change: (content: Content) => Content): void {
    const content = change(this.#content)
    this.#level = this.#content === this.#level ? content : change(this.#level)
    this.#content = content
  }

  #open(run: DelimiterRun, length: number, kind: number): void {
    const below = this.#opener
    const kinds = kind | (below ? below.kinds : 0)
    const before = this.#content
    const level = this.#level
    const outer = levelOpener(below)
    const isTilde = run.marker === "~"
    const tildes = isTilde ? kind | (below ? below.tildes : 0) : 0
    this.#opener = { run, length, kind, kinds, tildes, before, below, outer, level, text: null }
    this.#setContent(NO_CONTENT)
    if (isTilde) this.#level = withText(level, "~".repeat(length))
  }

  /** Takes the last opener away, with all that came after it. */
  #goBackBefore(opener: Opener): void {
    this.#content = opener.before
    this.#level = opener.level
    this.#opener = opener.below
  }

  /** Pairs the run with the openers before it and tells how many of its markers are left. */
  #closeEmphasis(run: DelimiterRun): number {
    const partners = partnersOf(run)
    let rest = run.length
    while (rest > 0) {
      const opener = this.#findOpener(partners)
      if (!opener) break
      const inside = this.#contentAfter(opener)
      if (inside.depth >= MAX_INLINE_NESTING_DEPTH) {
        // No opener before this point can be closed any more.
        this.finish()
        break
      }
      this.#goBackBefore(opener)
      const used = rest >= 2 && opener.length >= 2 ? 2 : 1
      if (opener.length > used) this.#open(opener.run, opener.length - used, opener.kind)
      const node: Emphasis = { type: used === 2 ? "strong" : "emphasis", children: [] }
      this.addNode(setChildren(node, listOf(inside)), inside.depth + 1)
      rest -= used
    }
    return rest
  }

  /** A search that finds nothing ends at once, one that does takes away what it walked over. */
  #findOpener(kinds: number): Opener | null {
    let opener = this.#opener
    while (opener && (opener.kinds & kinds) !== 0) {
      if ((opener.kind & kinds) !== 0) return opener
      opener = opener.below
    }
    return null
  }

  /**
   * Emphasis binds before strikethrough, so a pair of tildes waits while an opener stands between
   * them: the closer is kept like an opener, and both meet when the content around them is joined.
   */
  #closeStrikethrough(run: DelimiterRun): number {
    const { length } = run
    if (isLongTildeRun(run)) return length
    const kind = TILDE << length
    let opener = this.#opener
    if (!opener || (opener.kinds & kind) === 0) return length
    if ((opener.tildes & kind) === 0) {
      this.#open(run, length, run.canOpen ? WAITING_TILDE | kind : WAITING_TILDE)
      return 0
    }
    for (let count = 0; (opener.kind & kind) === 0; count++) {
      if (!opener.below || count === MAX_TILDES_BETWEEN) return length
      opener = opener.below
    }
    const inside = this.#contentAfter(opener)
    if (inside.depth >= MAX_INLINE_NESTING_DEPTH) {
      this.finish()
      return length
    }
    this.#goBackBefore(opener)
    const node: Emphasis = { type: "delete", children: [] }
    this.addNode(setChildren(node, listOf(inside)), inside.depth + 1)
    return 0
  }

  /** Everything after `opener` (null: everything), the openers in it turned into text. */
  #contentAfter(opener: Opener | null): Content {
    if (this.#opener === opener) return this.#content
    const between: Opener[] = []
    for (let next = this.#opener; next && next !== opener; next = next.below) between.push(next)
    const hasPairs = ((this.#opener?.kinds ?? 0) & WAITING_TILDE) !== 0
    const region = new PhrasingBuilder()
    for (const { run, length, before } of between.toReversed()) {
      region.#change((content) => joined(content, "", before))
      if (hasPairs && run.marker === "~") region.addRun(run)
      else region.addText(run.marker.repeat(length))
    }
    region.#change((content) => joined(content, "", this.#content))
    return region.#contentAfter(null)
  }
}

interface Opener {
  readonly run: DelimiterRun
  /** Markers that no closer has taken yet. */
  readonly length: number
  /** One bit that says which closers fit. */
  readonly kind: number
  /** The kinds of this opener and all below it. */
  readonly kinds: number
  /** The same for the tildes from here down to the next opener of emphasis. */
  readonly tildes: number
  readonly before: Content
  readonly below: Opener | null
  /** The nearest opener below that is closed ahead. */
  readonly outer: Opener | null
  /** What stands before it since the last opener that is closed ahead. */
  readonly level: Content
  /** What `textBefore` gives, worked out when it is first needed. */
  text: Content | null
}

/** A list of nodes that ends in text. */
interface Content {
  readonly nodes: NodeList<PhrasingNode>
  readonly text: string
  readonly depth: number
}

const NO_CONTENT: Content = { nodes: NodeList.from<PhrasingNode>([]), text: "", depth: 0 }

function withText(content: Content, text: string): Content {
  return text === "" ? content : { ...content, text: content.text + text }
}

function withNode(content: Content, node: PhrasingNode, nodeDepth: number): Content {
  const depth = Math.max(content.depth, nodeDepth)
  return { nodes: listOf(content).push(node), text: "", depth }
}

/** `left` and `right` as one content, with `marker` as text between them. */
function joined(left: Content, marker: string, right: Content): Content {
  let content = withText(left, marker)
  if (content.nodes.length === 0 && content.text === "") return right
  const [first, ...others] = right.nodes.toArray()
  if (first) {
    const isText = first.type === "text"
    content = isText ? withText(content, first.value) : content
    let nodes = listOf(content)
    for (const node of isText ? others : [first, ...others]) nodes = nodes.push(node)
    content = { ...content, nodes, text: "" }
  }
  return { ...withText(content, right.text), depth: Math.max(left.depth, right.depth) }
}

function listOf({ nodes, text }: Content): NodeList<PhrasingNode> {
  return text === "" ? nodes : nodes.push(createText(text))
}

/** The same for a list that is only shown: the content still grows. */
function shownList({ nodes, text }: Content): NodeList<PhrasingNode> {
  return text === "" ? nodes : nodes.endWith(createText(text))
}

/** The nearest opener from `opener` down that is closed ahead. */
function levelOpener(opener: Opener | null): Opener | null {
  return opener?.run.marker === "~" ? opener.outer : opener
}

/** All that stands before `opener`, with every marker as text. */
function textBefore(opener: Opener): Content {
  const unknown: Opener[] = []
  for (let next: Opener | null = opener; next && !next.text; next = next.below) unknown.push(next)
  for (const next of unknown.toReversed()) {
    const { below, before } = next
    next.text = below?.text
      ? joined(below.text, below.run.marker.repeat(below.length), before)
      : before
  }
  return opener.text ?? opener.before
}

/** `length` markers closed around `list`: the strong ones inside, as two equal runs would be. */
function closedAhead(length: number, list: NodeList<PhrasingNode>): PhrasingNode {
  const type = length === 1 ? "emphasis" : "strong"
  const node: Emphasis = { type, children: [], data: OPTIMISTIC_INLINE_DATA }
  setChildren(node, list)
  return length > 2 ? closedAhead(length - 2, NodeList.from<PhrasingNode>([node])) : node
}

export function createText(value: string): Text {
  return { type: "text", value }
}

/** Three tildes or more strike nothing. */
function isLongTildeRun({ marker, length }: DelimiterRun): boolean {
  return marker === "~" && length > 2
}

const TILDE = 1 << 12
const WAITING_TILDE = 1 << 15

/** One bit for each marker, for whether the run could also close, and for its length modulo 3. */
function kindOf({ marker, length, canClose }: DelimiterRun): number {
  if (marker === "~") return TILDE << length
  return 1 << ((marker === "*" ? 0 : 6) + (canClose ? 3 : 0) + (length % 3))
}

/**
 * The kinds of openers that `closer` may pair with. When one of the two runs could both open and
 * close, their lengths must not add up to a multiple of 3, unless both are one.
 */
function partnersOf({ marker, length, canOpen }: DelimiterRun): number {
  const refused = length % 3 === 0 ? 0 : 1 << (3 - (length % 3))
  const bits = (canOpen ? 0b111 & ~refused : 0b111) | ((0b111 & ~refused) << 3)
  return bits << (marker === "*" ? 0 : 6)
}
