import { renderDiagram } from "./renderDiagram.ts"
import type { RenderOptions } from "./RenderOptions.ts"

export interface RenderedDiagram {
  readonly type: "rendered"
  readonly svg: string
  readonly width: number
  readonly height: number
}

/**
 * Draws a diagram for a chat or an export. Throws a `DiagramError` for a source that cannot be drawn.
 *
 * Links stay off: some viewers know no anchors and drop the whole node, and in the app an anchor would go
 * around the question that every outside link passes. Pictures stay off: their address is asked for as soon
 * as the diagram is shown, so a source written under foreign instructions could send a chat's words away.
 */
export function renderWithTavrin(source: string, options: RenderOptions = {}): RenderedDiagram {
  const { svg, width, height } = renderDiagram(source, { ...options, links: false, images: false })
  return { type: "rendered", svg, width, height }
}
