import { type InlineContext, InlineText } from "../inline/InlineText.ts"
import { PhrasingBuilder } from "../inline/PhrasingBuilder.ts"
import type { PhrasingNode } from "../MarkdownNode.ts"
import type { NodeList } from "../NodeList.ts"

/** Sections are about this long, or longer where emphasis or a bracket stays open. */
const SECTION_LENGTH = 1000

/**
 * The inline content of a finished block that refers to labels without a definition. The text is cut
 * between words, where nothing on one side concerns the other: a definition that comes later costs no more
 * than the sections that refer to it.
 */
export class InlineSections {
  readonly #context: InlineContext
  readonly #sections: InlineSection[] = []

  constructor(text: string, context: InlineContext) {
    this.#context = context
    let inline = new InlineText(context)
    let start = 0
    for (let index = 0; index < text.length;) {
      const end = findGap(text, index + SECTION_LENGTH)
      inline.append(text.slice(index, end))
      index = end
      if (!inline.isSettled && end < text.length) continue
      const nodes = inline.finish("")
      this.#sections.push({ text: text.slice(start, end), labels: inline.labels, nodes })
      inline = new InlineText(context)
      start = end
    }
  }

  /** Reads the sections again that refer to one of `labels`. */
  update(labels: ReadonlySet<string>): void {
    for (const section of this.#sections) {
      const isConcerned = [...labels].some((label) => section.labels?.has(label))
      if (isConcerned) section.nodes = new InlineText(this.#context).finish(section.text)
    }
  }

  join(): NodeList<PhrasingNode> {
    const content = new PhrasingBuilder()
    for (const { nodes } of this.#sections) {
      for (const node of nodes.toArray()) {
        if (node.type === "text") content.addText(node.value)
        else content.addNode(node)
      }
    }
    return content.finish()
  }
}

interface InlineSection {
  readonly text: string
  readonly labels: ReadonlySet<string> | null
  nodes: NodeList<PhrasingNode>
}

/** The next single space after a word. */
function findGap(text: string, startIndex: number): number {
  let index = text.indexOf(" ", startIndex)
  while (index >= 0 && !/^[\p{L}\p{N}] \S$/u.test(text.slice(index - 1, index + 2))) {
    index = text.indexOf(" ", index + 1)
  }
  return index < 0 ? text.length : index
}
