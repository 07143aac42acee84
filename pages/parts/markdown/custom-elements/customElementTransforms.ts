/*
 * Three transforms that bring custom element tags into the Markdown tree. The first parses tags
 * into nodes, and the other two look for those nodes, so they find nothing until it has run. One
 * makes room for elements inside paragraphs, the other moves a title out of its paragraph onto the
 * table that follows.
 */
import type {
  Html,
  MarkdownNode,
  MarkdownTransform,
  Paragraph,
  PhrasingNode
} from "#engines/markdown/index.ts"
import { readCustomElementTag } from "#shared/records/chat/index.ts"
import {
  customElementToNode,
  preserveInlineCustomElementSpacing,
  type CustomElementNode
} from "./customElementNodes.ts"
import { parseDecodedCustomElement } from "./parseDecodedCustomElement.ts"

const blockParents = ["root", "blockquote", "listItem", "footnoteDefinition"]

const tagsToNodes: MarkdownTransform = {
  parentTypes: [...blockParents, "paragraph", "heading", "tableCell", "strong", "emphasis"],
  childTypes: ["html"],
  // Closing tags and tags whose payload does not parse give an empty list, so that no raw tag is
  // shown. Other HTML gives null, as it is not meant here.
  transformChild(child) {
    const { value } = child as Html
    if (value === "</custom-element>") return []
    if (!value.startsWith("<custom-element")) return null
    const parsed = parseDecodedCustomElement(readCustomElementTag(value))
    return parsed ? customElementToNode(parsed) : []
  }
}

/** A paragraph that holds such an element is no `p`: the element may be a whole card. */
const paragraphsToBoxes: MarkdownTransform = {
  parentTypes: blockParents,
  childTypes: ["paragraph"],
  transformChild(child) {
    const paragraph = child as Paragraph
    const { children, data } = paragraph
    // References to sources do not count: a paragraph with only those stays a `p`.
    if (!children.some(isCustomElement)) return null
    const spaced = preserveInlineCustomElementSpacing(children, [{ type: "break" }])
    return {
      ...paragraph,
      data: { ...data, hName: "div" },
      children: spaced as readonly PhrasingNode[]
    } satisfies Paragraph
  }
}

const titlesToTables: MarkdownTransform = {
  parentTypes: blockParents,
  // The title must be the sole child of the paragraph right before the table. A paragraph made
  // into a box still matches, since only its `hName` has changed and not its type. The table that
  // comes back has the title as its only `hProperties`.
  combineAdjacent(previous, child) {
    const [element, ...others] = previous.type === "paragraph" ? (previous.children ?? []) : []
    if (child.type !== "table" || others.length > 0 || !element) return null
    if (!isCustomElement(element)) return null
    const { type, attributes } = element.data.hProperties.element
    if (type !== "table-metadata") return null
    return { ...child, data: { ...child.data, hProperties: { title: attributes.title } } }
  }
}

function isCustomElement(node: MarkdownNode): node is CustomElementNode {
  return node.type === "custom-element"
}

/** Turn the tags of custom elements in an answer into nodes. The title of a table goes to the table. */
export const CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS: readonly MarkdownTransform[] = [
  tagsToNodes,
  paragraphsToBoxes,
  titlesToTables
]
