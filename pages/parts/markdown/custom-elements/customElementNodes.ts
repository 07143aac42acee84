/*
 * Turns parsed custom elements into Markdown nodes, each with a type that picks what draws it. It
 * also puts given nodes between such an element and the text right beside it, for callers that lay
 * out a paragraph.
 */
import type { MarkdownNode } from "#engines/markdown/index.ts"
import type {
  ClientCustomElement,
  ParsedCustomElement,
  ToolReference
} from "./parseDecodedCustomElement.ts"

/** Drawn by the "custom-element" entry of the components map, which gets `element`. */
export interface CustomElementNode extends MarkdownNode {
  readonly type: "custom-element"
  readonly data: {
    readonly hName: "custom-element"
    readonly hProperties: { readonly element: ClientCustomElement }
  }
}

/** Drawn by the "ragReference" entry. */
export interface RagReferenceNode extends MarkdownNode {
  readonly type: "ragReference"
  readonly contentChunkIndex: number
  readonly referenceIds: readonly string[]
}

/** Drawn by the "toolReferences" entry. */
export interface ToolReferencesNode extends MarkdownNode {
  readonly type: "toolReferences"
  readonly references: readonly ToolReference[]
}

/**
 * A drawn element travels in `data.hProperties`, while references lie on the node itself.
 */
export function customElementToNode(
  parsed: ParsedCustomElement
): CustomElementNode | RagReferenceNode | ToolReferencesNode {
  if (parsed.kind === "custom-element") {
    const { element } = parsed
    return { type: "custom-element", data: { hName: "custom-element", hProperties: { element } } }
  }
  if (parsed.kind === "tool-references") {
    return { type: "toolReferences", references: parsed.references }
  }
  const { contentChunkIndex, referenceIds } = parsed
  return { type: "ragReference", contentChunkIndex, referenceIds }
}

/** Sets elements in a line of text apart from it; `breakNodes` go between. */
export function preserveInlineCustomElementSpacing(
  children: readonly MarkdownNode[],
  breakNodes: readonly MarkdownNode[]
): readonly MarkdownNode[] {
  // Stays null until an element with text beside it turns up, so that an unchanged list comes back
  // as the same array. With one break, text, element, text becomes text, break, element, break,
  // text. Two elements side by side get nothing between them.
  let spaced: MarkdownNode[] | null = null
  children.forEach((child, index) => {
    const isElement = child.type === "custom-element"
    const hasTextBefore = isElement && children[index - 1]?.type === "text"
    const hasTextAfter = isElement && children[index + 1]?.type === "text"
    // Copies only what came before this child; the child and all later ones are pushed below.
    if (hasTextBefore || hasTextAfter) spaced ??= children.slice(0, index)
    if (hasTextBefore) spaced?.push(...breakNodes)
    spaced?.push(child)
    if (hasTextAfter) spaced?.push(...breakNodes)
  })
  return spaced ?? children
}
