/*
 * Turns a chart's frame into an element that carries the text of its chart part, and supplies the
 * context for the chart's colours. `computeChartElement` goes from the relationship id to the part
 * and hands its XML on unparsed. `chartColorContext` starts from the path of the chart part and
 * swaps the colour scheme if that part has an override.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import { parseThemeOverrideColorScheme } from "../../source/parseTheme.ts"
import type { SourceChart } from "../../source/ShapeNode.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import { getChild } from "../../xml/readXml.ts"
import type { ComputeContext, ComputedChart, SourceLayer } from "../ComputedView.ts"
import { placeholderOrigin } from "../placeholders/placeholderOrigin.ts"
import { createPartReader, tryParseXml } from "../readPart.ts"
import {
  findComputedRelationship,
  findRelatedPart
} from "../relationships/resolveComputedRelationships.ts"
import { inheritedTransform } from "./computeAppearance.ts"

export function computeChartElement(
  context: ComputeContext,
  node: SourceChart,
  layer: SourceLayer,
  partPath: PartPath
): ComputedChart {
  const { source } = context
  // The match found here also serves `inheritedTransform`, so a chart without a transform stands
  // where the layout or master puts it.
  const origin = placeholderOrigin(context, node, layer, partPath)
  const relationship = findComputedRelationship(source, partPath, "chart", node.chartRelationshipId)
  const chart = readChart(source, relationship?.targetPartPath)
  return withoutUndefined({
    kind: "chart" as const,
    ...origin,
    transform: inheritedTransform(node, origin.placeholderMatch),
    relationship,
    chartXml: chart?.text
  })
}

const readChart = createPartReader((text) => ({ text }))

/** A chart that was pasted from another deck keeps the colours it had there. */
export function chartColorContext(
  context: ComputeContext,
  chartPartPath: PartPath
): ComputeContext {
  const { source, theme } = context
  const override = findRelatedPart(source, chartPartPath, "themeOverride")
  const colorScheme = readThemeOverride(source, override)?.colorScheme
  // Without an override, or without a colour scheme in it, the same context object comes back and
  // not a copy.
  if (override === undefined || !colorScheme) return context
  // The deck's theme is spread after the paths, so they count only where it has none. The colour
  // scheme comes last and replaces the theme's.
  return {
    ...context,
    theme: { partPath: override, handle: { partPath: override }, ...theme, colorScheme }
  }
}

const readThemeOverride = createPartReader((text) => ({
  colorScheme: parseThemeOverrideColorScheme(getChild(tryParseXml(text)?.plain, "themeOverride"))
}))
