/*
 * Draws a plugin's icon as an svg of up to three coloured paths. `PluginIcon` turns a record into
 * a drawing, falling back to a grey default, and `PluginIconDrawing` paints a drawing that is
 * already at hand.
 */
import { cn } from "../../../base/design-system/index.ts"
import { getPluginIconDrawing, type PluginIconDrawing as Drawing } from "./getPluginIconDrawing.ts"
import {
  PLUGIN_ICON_LAYERS,
  PLUGIN_ICON_PIXELS,
  type PluginIconRecord
} from "./PluginIconRecord.ts"

/**
 * The keys are also the type of `size`, so a size added here is accepted by both components.
 */
const DRAWING_SIZES = { chip: "size-3.5", fill: "size-full" } as const

type DrawingSize = keyof typeof DRAWING_SIZES

const fallback: PluginIconRecord = { variant: "grey", glyph: "plugin" }

export interface PluginIconProps {
  readonly icon: PluginIconRecord | null
  /** "chip" beside a name, "fill" for the whole box around it. */
  readonly size: DrawingSize
}

export function PluginIcon({ icon, size }: PluginIconProps) {
  // No icon and an icon with an unknown variant or glyph both end up as null here, and so both get
  // the fallback.
  const drawing = (icon && getPluginIconDrawing(icon)) ?? getPluginIconDrawing(fallback)
  return drawing && <PluginIconDrawing drawing={drawing} size={size} />
}

export function PluginIconDrawing({
  drawing: { layers, colors },
  size
}: {
  readonly drawing: Drawing
  readonly size: DrawingSize
}) {
  // One unit of the view box is one pixel of the icon, so the paths need no scaling. Later paths
  // cover earlier ones, which is why the layers follow the order of `PLUGIN_ICON_LAYERS`; a layer
  // without pixels gets no path.
  return (
    <svg
      viewBox={`0 0 ${PLUGIN_ICON_PIXELS} ${PLUGIN_ICON_PIXELS}`}
      shapeRendering="crispEdges"
      aria-hidden
      focusable={false}
      className={cn("shrink-0", DRAWING_SIZES[size])}
    >
      {PLUGIN_ICON_LAYERS.map(
        (layer) =>
          layers[layer] && (
            <path key={layer} d={layers[layer]} data-layer={layer} className={colors[layer]} />
          )
      )}
    </svg>
  )
}
