import type { PartPath } from "../../package/PackageGraph.ts"
import { parseThemeOverrideColorScheme } from "../../source/parseTheme.ts"
import type { SourceChart } from "../../source/ShapeNode.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import { getChild } from "../../xml/readXml.ts"
import type { ComputeContext, ComputedChart, SourceLayer } from "../ComputedView.ts"
import { templatePlaceholderMatch } from "../placeholders/findPlaceholderMatch.ts"
import {
  findComputedRelationship,
  findRelatedPart
} from "../relationships/resolveComputedRelationships.ts"
import { readPartText, readPartXml } from "../readPart.ts"
import { inheritedTransform } from "./computeAppearance.ts"

export function computeChartElement(
  context: ComputeContext,
  node: SourceChart,
  layer: SourceLayer,
  partPath: PartPath
): ComputedChart {
  const { source } = context
  const placeholderMatch = templatePlaceholderMatch(context, node, layer)
  const relationship = findComputedRelationship(source, partPath, "chart", node.chartRelationshipId)
  const chartPartPath = relationship?.targetPartPath
  const chartXml = chartPartPath === undefined ? undefined : readPartText(source, chartPartPath)
  return withoutUndefined({
    kind: "chart" as const,
    sourceLayer: layer,
    sourcePartPath: partPath,
    sourceNode: node,
    placeholder: node.placeholder,
    placeholderMatch,
    transform: inheritedTransform(node, placeholderMatch),
    relationship,
    chartXml
  })
}

/** A chart that was pasted from another deck keeps the colours it had there. */
export function chartColorContext(context: ComputeContext, chartPartPath: PartPath): ComputeContext {
  const { source, theme } = context
  const override = findRelatedPart(source, chartPartPath, "themeOverride")
  if (override === undefined) return context
  const root = getChild(readPartXml(source, override)?.plain, "themeOverride")
  const colorScheme = parseThemeOverrideColorScheme(root)
  if (!colorScheme) return context
  return {
    ...context,
    theme: { partPath: override, handle: { partPath: override }, ...theme, colorScheme }
  }
}
