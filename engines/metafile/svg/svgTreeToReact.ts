/*
 * Builds elements from a drawing's tree by recursion: attributes are renamed for React, children
 * are made before their parent, and each node ends in one call of the caller's `createElement`.
 */
import { parseStyle, reactAttrName } from "./parseStyle.ts"
import type { SvgNode } from "./SvgNode.ts"

export type CreateElement<Element> = (
  tag: string,
  props: Record<string, unknown>,
  ...children: (Element | string)[]
) => Element

/** The drawing as component elements, made by whichever framework `createElement` belongs to. */
export function svgTreeToReact<Element>(
  node: SvgNode,
  createElement: CreateElement<Element>,
  rootProps: Record<string, unknown> = {}
): Element {
  let nextKey = 0
  const build = (node: SvgNode, given: Record<string, unknown>): Element => {
    const key = nextKey++
    // Given props win over the drawing's attributes, but `key` comes last and wins over both. The
    // root has 0, and no number repeats within one call.
    const props = { ...reactProps(node.attrs), ...given, key }
    if (node.text !== undefined) return createElement(node.tag, props, node.text)
    return createElement(node.tag, props, ...(node.children ?? []).map((child) => build(child, {})))
  }
  return build(node, rootProps)
}

function reactProps(attrs: SvgNode["attrs"]): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(attrs).map(([name, value]) => [
      reactAttrName(name),
      name === "style" ? parseStyle(`${value}`) : value
    ])
  )
}
