import { resolveColor } from "../../colours/resolveColor.ts"
import type { SourceColor } from "../../colours/SourceColor.ts"
import type { ComputeContext } from "../ComputedView.ts"

/**
 * For an entry of the theme's style lists: the colour of the reference takes the place of "phClr", so an entry
 * of several shades stays one.
 */
export function withPlaceholderColor(
  context: ComputeContext,
  color: SourceColor | undefined
): ComputeContext {
  const placeholderColor = color && resolveColor(context, color)
  return placeholderColor ? { ...context, placeholderColor } : context
}
