/*
 * Gathers the text of a heading as it comes and lets the inline parser read only what later text
 * cannot turn into a closing "#" run. `append` collects, `preview` feeds the settled part to one
 * `InlineText` kept between calls, and `close` passes that on, or the bare text if `preview` never
 * ran.
 */
import { InlineText } from "../inline/InlineText.ts"
import { type Heading, type PhrasingNode, OPEN_NODE_DATA } from "../MarkdownNode.ts"
import { type NodeList, setChildren } from "../NodeList.ts"
import { skipSpacesBefore } from "../spaces.ts"
import type { Container } from "./Container.ts"
import type { InlineContents } from "./InlineContents.ts"
import type { Leaf } from "./Leaf.ts"

/** A heading that begins with "#". It ends with its line. */
export class AtxHeading implements Leaf {
  readonly startOffset: number
  readonly #parent: Container
  readonly #contents: InlineContents
  readonly #depth: number
  #text = ""
  #inline: InlineText | null = null
  /** What the inline content has not read yet: its end may be the closing "#" run. */
  #unread = ""
  /** Only text that this matches shows more. */
  #awaited: RegExp | null = null
  #shown: Heading | null = null
  #shownChildren: NodeList<PhrasingNode> | null = null

  constructor(parent: Container, contents: InlineContents, depth: number, startOffset: number) {
    this.#parent = parent
    this.#contents = contents
    this.#depth = depth
    this.startOffset = startOffset
  }

  startLine(text: string): void {
    this.append(text)
  }

  append(text: string): void {
    this.#text += text
    this.#unread += text
    if (this.#awaited?.test(text)) this.#awaited = null
  }

  endLine(): void {}

  preview(): Heading {
    if (this.#awaited && this.#shown) return this.#shown
    const end = this.#endOfContent()
    this.#inline ??= new InlineText(this.#contents)
    if (end > 0) {
      this.#inline.append(this.#unread.slice(0, end))
      this.#unread = this.#unread.slice(end)
    }
    // After "Title #" more "#" still belong to the run, and after "Title " more spaces still
    // trail, so the shown node holds until another character comes.
    if (this.#unread !== "") this.#awaited = this.#unread.endsWith("#") ? /[^#]/ : /[^ \t]/
    const children = this.#inline.preview()
    if (!this.#shown || children !== this.#shownChildren) {
      this.#shownChildren = children
      const data = OPEN_NODE_DATA
      const heading: Heading = { type: "heading", depth: this.#depth, children: [], data }
      this.#shown = setChildren(heading, children)
    }
    return this.#shown
  }

  close(): void {
    const block: Heading = { type: "heading", depth: this.#depth, children: [] }
    const end = this.#endOfContent()
    const rest = this.#unread.slice(0, end)
    // The text already read plus what counts of the unread tail: for "a ##" with " ##" unread, 4 -
    // 3 + 0 leaves "a".
    const text = this.#text.slice(0, this.#text.length - this.#unread.length + end)
    const inline = this.#inline
    if (inline) this.#contents.addShown(this.#parent, block, text, { inline, rest })
    else this.#contents.add(this.#parent, block, text)
  }

  /** Where the unread text ends without the spaces and the "#" run that may close the heading. */
  #endOfContent(): number {
    const text = this.#unread
    const end = skipSpacesBefore(text, text.length)
    let start = end
    while (text.charAt(start - 1) === "#") start--
    const isWholeText = text.length === this.#text.length
    // A run closes the heading only after a space or when it is the whole text: "Title ##" ends at
    // 5, "C#" at 2. With "C" already read, "#" starts at 0 but is content, since trailing spaces
    // stay unread.
    const isClosing = start === 0 ? isWholeText : /[ \t]/.test(text.charAt(start - 1))
    return isClosing ? skipSpacesBefore(text, start) : end
  }
}
