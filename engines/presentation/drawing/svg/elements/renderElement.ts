/*
 * Picks the renderer for an element by its type and marks what it returns with the element's id.
 * Groups call back into this code for their children, so it runs once at each level of nesting.
 * Drawing goes through a guard that turns an error into null, so a child that fails leaves its
 * siblings in place.
 */
import { escapeXml } from "../../../../metafile/index.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { PRESENTATION_ELEMENT_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import type { RendererElement } from "../../model/RendererSlide.ts"
import { renderChart } from "./renderChart.ts"
import { renderConnector } from "./renderConnector.ts"
import { renderGroup } from "./renderGroup.ts"
import { renderImage } from "./renderImage.ts"
import { renderShape } from "./renderShape.ts"
import { renderTable } from "./renderTable.ts"
import { tryToDraw } from "./tryToDraw.ts"

/**
 * Draws an element in the space around it; null for one that shows nothing. `isMirrored` tells whether its
 * groups are seen in a mirror.
 */
export function renderElement(
  element: RendererElement,
  context: RendererContext,
  isMirrored: boolean
): RenderResult | null {
  const result = tryToDraw(element.type, context, () => draw(element, context, isMirrored))
  // Only undefined counts as no id: an empty one still gets its wrapper.
  if (!result || element.elementId === undefined) return result
  // The id goes into an attribute, where a quote or an ampersand would break the XML.
  const id = escapeXml(element.elementId)
  return {
    content: `<g ${PRESENTATION_ELEMENT_ATTRIBUTE}="${id}">${result.content}</g>`,
    definitions: result.definitions
  }
}

function draw(
  element: RendererElement,
  context: RendererContext,
  isMirrored: boolean
): RenderResult | null {
  switch (element.type) {
    case "shape":
      return renderShape(element, context, isMirrored)
    case "connector":
      return renderConnector(element)
    case "group":
      return renderGroup(element, context, isMirrored)
    case "image":
      return renderImage(element, context)
    case "table":
      return renderTable(element, context)
    case "chart":
  }
  // Charts leave the switch and end here, the other cases having returned. A new type without a
  // case of its own would arrive here too.
  return renderChart(element, context)
}
