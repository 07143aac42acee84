import type { MarkdownNode, Paragraph, PhrasingNode } from "../MarkdownNode.ts"

/** Gives the block that an inline node stands for, when it is to leave its paragraph. */
type GetLiftedNode = (child: PhrasingNode) => MarkdownNode | null | undefined

/** Runs of inline nodes, possibly empty, with a lifted node between each two. */
type Segment = PhrasingNode[] | MarkdownNode

/** The paragraph cut where nodes leave it; nothing when none does. */
export function splitParagraphOnLiftedNodes(
  paragraph: Paragraph,
  getLiftedNode: GetLiftedNode
): MarkdownNode[] | null {
  const segments = splitPhrasingOnLiftedNodes(paragraph.children, getLiftedNode)
  if (!segments) return null
  const nodes: MarkdownNode[] = []
  for (const segment of segments) {
    if (Array.isArray(segment)) pushTrimmedParagraph(nodes, segment)
    else nodes.push(segment)
  }
  return nodes
}

function splitPhrasingOnLiftedNodes(
  children: readonly PhrasingNode[],
  getLiftedNode: GetLiftedNode
): Segment[] | null {
  const segments: Segment[] = []
  let run: PhrasingNode[] = []
  const lift = (node: MarkdownNode) => {
    segments.push(run, node)
    run = []
  }
  for (const child of children) {
    const lifted = getLiftedNode(child)
    const inside = lifted ? null : splitPhrasingOnLiftedNodes(childrenOf(child), getLiftedNode)
    if (lifted) lift(lifted)
    else if (!inside) run.push(child)
    for (const segment of inside ?? []) {
      if (!Array.isArray(segment)) lift(segment)
      else if (segment.length > 0) run.push({ ...child, children: segment })
    }
  }
  return segments.length > 0 ? [...segments, run] : null
}

/** Adds a paragraph without the white space that stood beside a lifted node; none when all is blank. */
function pushTrimmedParagraph(nodes: MarkdownNode[], children: readonly PhrasingNode[]): void {
  const first = children.findIndex(hasContent)
  if (first < 0) return
  const last = children.findLastIndex(hasContent)
  const kept = children.slice(first, last + 1)
  kept[0] = trimPhrasingEdge(kept[0] as PhrasingNode, "start")
  kept.push(trimPhrasingEdge(kept.pop() as PhrasingNode, "end"))
  nodes.push({ type: "paragraph", children: kept } satisfies Paragraph)
}

function trimPhrasingEdge(node: PhrasingNode, edge: "start" | "end"): PhrasingNode {
  const isStart = edge === "start"
  if (node.type === "text") {
    return { ...node, value: isStart ? node.value.trimStart() : node.value.trimEnd() }
  }
  const children = childrenOf(node)
  const index = isStart ? children.findIndex(hasContent) : children.findLastIndex(hasContent)
  const child = children[index]
  if (!child) return node
  const trimmed = trimPhrasingEdge(child, edge)
  const rest = isStart ? children.slice(index + 1) : children.slice(0, index)
  return { ...node, children: isStart ? [trimmed, ...rest] : [...rest, trimmed] }
}

function childrenOf(node: PhrasingNode): readonly PhrasingNode[] {
  return (node.children ?? []) as readonly PhrasingNode[]
}

function hasContent(node: PhrasingNode): boolean {
  return node.type !== "break" && (node.type !== "text" || node.value.trim() !== "")
}
