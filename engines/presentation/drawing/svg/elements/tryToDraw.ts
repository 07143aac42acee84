import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"

/** Leaves out what can't be drawn, with a warning: it costs only itself, never the slide. */
export function tryToDraw(
  what: string,
  { warningLogger }: RendererContext,
  draw: () => RenderResult | null
): RenderResult | null {
  try {
    return draw()
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    warningLogger.warn("element.failed", `A ${what} was not drawn: ${reason}`)
    return null
  }
}
