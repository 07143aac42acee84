/** Each takes a part of a second, and those that fail keep their memory. */
const MOST_TRIES = 100

const TAG = /<(\/?)[a-z]+(?:[^>"]|"[^"]*")*>/gi
/** The rasteriser gives up on such a group as a whole, not on something inside it. */
const DRAWN_APART = / (?:clip-path|filter|mask|opacity)="/

/**
 * A slide that the rasteriser gives up on, without the elements that are the reason. `canDraw` is asked about
 * fewer and fewer elements until those are found. When there are too many, the rest stays.
 */
export function leaveOutUndrawable(svg: string, canDraw: (svg: string) => boolean): string {
  let tries = 0
  const keepDrawable = (before: string, nodes: readonly string[], after: string): string => {
    const all = nodes.join("")
    if (all === "" || tries++ >= MOST_TRIES || canDraw(before + all + after)) return all
    return cutDown(before, nodes, after)
  }
  /** For nodes that can't be drawn together. */
  const cutDown = (before: string, nodes: readonly string[], after: string): string => {
    if (nodes.length > 1) {
      const middle = nodes.length >> 1
      return (
        keepDrawable(before, nodes.slice(0, middle), after) +
        keepDrawable(before, nodes.slice(middle), after)
      )
    }
    const { start, children, end } = cutNode(nodes[0] ?? "")
    if (!start.startsWith("<g") || DRAWN_APART.test(start)) return ""
    const kept = cutDown(before + start, children, end + after)
    if (kept === "") return ""
    // Without the drawing that it copies, a shadow could be drawn.
    const isWhole = !kept.includes("<use") || canDraw(before + start + kept + end + after)
    return isWhole ? start + kept + end : ""
  }
  const { start, children, end } = cutNode(svg)
  // An empty slide is never drawn at all, so the background stays.
  const firstElement = children[0]?.startsWith("<defs") ? 2 : 1
  const before = start + children.slice(0, firstElement).join("")
  return before + cutDown(before, children.slice(firstElement), end) + end
}

/** The tags of an element, and its children between them. */
function cutNode(markup: string) {
  const children: string[] = []
  let depth = 0
  let childStart = 0
  let start = ""
  let end = ""
  for (const { 0: tag, 1: slash, index } of markup.matchAll(TAG)) {
    const after = index + tag.length
    if (slash) depth--
    if (depth === 0 && slash) end = tag
    if (depth === 0 && !slash) start = tag
    if (depth === 1 && !slash) childStart = index
    if (!slash && !tag.endsWith("/>")) depth++
    else if (depth === 1) children.push(markup.slice(childStart, after))
  }
  return { start, children, end }
}
