/*
 * Computes a chart frame: the frame's relationship leads to the chart part, whose text is parsed
 * into chart data with the colours that hold for that chart. These are the slide's, unless the
 * chart part links to a theme override with a colour scheme. Parsed data is remembered by chart
 * and by theme parts, so frames that show the same chart in the same colours share one model.
 */
import {
  createChainMemo,
  getChild,
  type PartPath,
  withoutUndefined
} from "../../../../office-files/index.ts"
import type { ChartModel } from "../../charts/ChartModel.ts"
import { parseComputedChartData } from "../../charts/parseComputedChartData.ts"
import { parseThemeOverrideColorScheme } from "../../deck/parseTheme.ts"
import type { ComputeContext, SourceLayer } from "../../inherited/ComputeContext.ts"
import { computeFill } from "../../inherited/paint/computeFill.ts"
import { placeholderOrigin } from "../../inherited/placeholders/placeholderOrigin.ts"
import { createPartReader, tryParseXml } from "../../inherited/readPart.ts"
import {
  findComputedRelationship,
  findRelatedPart
} from "../../inherited/relationships/resolveComputedRelationships.ts"
import type { SourceChart } from "../../shapes/ShapeNode.ts"
import type { ComputedChart } from "../ComputedView.ts"
import { inheritedTransform } from "./computeAppearance.ts"

export function computeChartElement(
  context: ComputeContext,
  node: SourceChart,
  layer: SourceLayer,
  partPath: PartPath
): ComputedChart {
  const { source } = context
  const origin = placeholderOrigin(context, node, layer, partPath)
  const relationship = findComputedRelationship(source, partPath, "chart", node.chartRelationshipId)
  const chartPartPath = relationship?.targetPartPath
  const chart = readChart(source, chartPartPath)
  // Both the data and the area's fill below use this context, so that an override colours them
  // alike.
  const chartContext =
    chartPartPath === undefined ? context : chartColorContext(context, chartPartPath)
  const chartData = chart && computeChartData(chart, chartContext)
  const fill = chartData?.chartAreaFill
  return withoutUndefined({
    kind: "chart" as const,
    ...origin,
    transform: inheritedTransform(node, origin.placeholderMatch),
    relationship,
    chartXml: chart?.text,
    chartData,
    fill:
      fill && chartPartPath !== undefined
        ? computeFill(chartContext, fill, chartPartPath)
        : undefined
  })
}

/**
 * The text is wrapped because the object serves as the first key of the remembered charts.
 */
const readChart = createPartReader((text) => ({ text }))

function computeChartData(
  chart: { readonly text: string },
  context: ComputeContext
): ChartModel | undefined {
  const { colorScheme, fontScheme, formatScheme } = context.theme ?? {}
  // The schemes are keys in place of the theme, since chartColorContext builds a new theme object
  // on each call for a chart with an override, and that would never be found again.
  const remembered = rememberedCharts([
    chart,
    context.colorMap,
    colorScheme ?? NOTHING,
    fontScheme ?? NOTHING,
    formatScheme ?? NOTHING
  ])
  // The holder around the chart lets an undefined result be remembered too; without it, such a
  // chart would be parsed again for each frame.
  return (remembered.data ??= { chart: parseComputedChartData(chart.text, context) }).chart
}

/** A thousand frames can show the same chart. */
const rememberedCharts = createChainMemo(
  (): {
    data?: { readonly chart: ChartModel | undefined }
  } => ({})
)
const NOTHING = {}

/** A chart that was pasted from another deck keeps the colours it had there. */
export function chartColorContext(
  context: ComputeContext,
  chartPartPath: PartPath
): ComputeContext {
  const { source, theme } = context
  const override = findRelatedPart(source, chartPartPath, "themeOverride")
  const colorScheme = readThemeOverride(source, override)?.colorScheme
  if (override === undefined || !colorScheme) return context
  // Order matters here: the override's path and handle give way to those of an existing theme,
  // while its colour scheme comes last and wins. Fonts and formats stay the slide's.
  return {
    ...context,
    theme: { partPath: override, handle: { partPath: override }, ...theme, colorScheme }
  }
}

const readThemeOverride = createPartReader((text) => ({
  colorScheme: parseThemeOverrideColorScheme(getChild(tryParseXml(text)?.plain, "themeOverride"))
}))
