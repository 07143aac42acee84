import { createChainMemo, type PartPath, resolveColor } from "../../../../office-files/index.ts"
import type { StyleReference } from "../../shapes/ShapeNode.ts"
import type { ComputeContext } from "../ComputeContext.ts"

/**
 * For the entries of the theme's style lists. The colour of the reference takes the place of "phClr", so an
 * entry of several shades stays one. Most shapes of a deck refer to the same few, and share what comes out.
 */
export function createStyleEntryResolver<Entry extends object, Computed>(
  compute: (context: ComputeContext, entry: Entry, partPath: PartPath) => Computed
): (
  context: ComputeContext,
  entry: Entry | undefined,
  reference: StyleReference
) => Computed | undefined {
  const remembered = createChainMemo(() => new Map<string, Computed>())
  return (context, entry, { color }) => {
    const { theme, colorMap, source } = context
    if (!entry || !theme) return undefined
    const placeholderColor = color && resolveColor(context, color)
    const key = placeholderColor ? `${placeholderColor.hex} ${placeholderColor.alpha}` : ""
    const byColor = remembered([entry, theme, colorMap, source.packageGraph.media])
    let computed = byColor.get(key)
    if (!computed) {
      const entryContext = placeholderColor ? { ...context, placeholderColor } : context
      // Its pictures are among the links of the theme.
      computed = compute(entryContext, entry, theme.partPath)
      byColor.set(key, computed)
    }
    return computed
  }
}
