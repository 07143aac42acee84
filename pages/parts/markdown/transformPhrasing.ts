import type { MarkdownNode, MarkdownTransform } from "#engines/markdown/index.ts"

type Children = readonly MarkdownNode[]
/** Learns which node is the open end of a text that is still being written. Null leaves it as it is. */
type Replace = (node: MarkdownNode, isTrailing: boolean) => Children | null

/** Replaces what stands in texts, also in those that are bold or struck out. Links stay. */
export const transformPhrasing = (replace: Replace): MarkdownTransform => ({
  parentTypes: ["paragraph", "heading", "tableCell"],
  transform: (children, parent) =>
    mapPhrasingWithTrailingFlag(
      children,
      parent.data?.quorvelMarkdown?.unfinished === true,
      replace
    ) ?? children
})

function mapPhrasingWithTrailingFlag(
  children: Children,
  isParentUnfinished: boolean,
  replace: Replace
): Children | null {
  let changed: MarkdownNode[] | null = null
  children.forEach((child, index) => {
    const isTrailing = isParentUnfinished && index === children.length - 1
    const replacement = replacePhrasing(child, isTrailing, replace)
    if (replacement) changed ??= children.slice(0, index)
    changed?.push(...(replacement ?? [child]))
  })
  return changed
}

function replacePhrasing(
  child: MarkdownNode,
  isTrailing: boolean,
  replace: Replace
): Children | null {
  if (child.type === "link") return null
  if (child.type !== "strong" && child.type !== "emphasis" && child.type !== "delete") {
    return replace(child, isTrailing)
  }
  const children = mapPhrasingWithTrailingFlag(child.children ?? [], isTrailing, replace)
  return children && [{ ...child, children }]
}
