import { drawIcon, type IconComponent } from "../../../base/design-system/index.ts"
import type { InsertTool } from "./insertGeometry.ts"

/** Of a star in a box of 100 by 100, for an SVG polygon. The first point is at the top. */
export function starPoints(points: number, innerRatio: number): string {
  const vertices = Array.from({ length: 2 * points }, (_, place) => {
    const angle = (Math.PI * place) / points - Math.PI / 2
    const radius = place % 2 === 0 ? 50 : 50 * innerRatio
    return `${50 + radius * Math.cos(angle)},${50 + radius * Math.sin(angle)}`
  })
  return vertices.join(" ")
}

/** On the grid of icons, a little smaller than it. */
const STAR = `M${starPoints(5, 0.45)
  .split(" ")
  .map((vertex) =>
    vertex
      .split(",")
      .map((value) => (3 + Number(value) * 0.18).toFixed(2))
      .join(" ")
  )
  .join("L")}z`

/** Paths on a grid of 24 units, drawn with lines two units wide. */
const TOOL_GLYPHS = {
  text: "M5 8V5h14v3M12 5v14M9 19h6",
  table: "M4 5h16v14H4zM4 10h16M10 10v9",
  rect: "M4 6h16v12H4z",
  roundRect: "M8 6h8a4 4 0 0 1 4 4v4a4 4 0 0 1-4 4H8a4 4 0 0 1-4-4v-4a4 4 0 0 1 4-4z",
  ellipse: "M12 4a8 8 0 1 1 0 16 8 8 0 0 1 0-16z",
  triangle: "M12 5l8 14H4z",
  diamond: "M12 3l9 9-9 9-9-9z",
  rightArrow: "M4 9h8V5l8 7-8 7v-4H4z",
  chevron: "M4 5h10l6 7-6 7H4l6-7z",
  star5: STAR,
  wedgeRoundRectCallout: "M4 5h16v10h-9l-4 5v-5H4z",
  line: "M5 19L19 5",
  arrow: "M5 19L19 5M11 5h8v8",
  elbow: "M4 6h8v12h8",
  curve: "M4 6c12 0 4 12 16 12"
}
export type ToolGlyph = keyof typeof TOOL_GLYPHS

const LINE_GLYPHS: Readonly<Record<string, ToolGlyph>> = {
  bentConnector3: "elbow",
  curvedConnector3: "curve"
}

export function toolGlyph(tool: InsertTool): ToolGlyph {
  if (tool.kind === "line") return LINE_GLYPHS[tool.shape] ?? (tool.hasArrow ? "arrow" : "line")
  if (tool.kind !== "shape") return tool.kind
  return tool.shape in TOOL_GLYPHS ? (tool.shape as ToolGlyph) : "rect"
}

export const glyphPath = (tool: InsertTool): string => TOOL_GLYPHS[toolGlyph(tool)]

/** By tool, and made once: React takes another component for another element. */
const icons = new Map<ToolGlyph, IconComponent>()

export function toolIcon(tool: InsertTool): IconComponent {
  const glyph = toolGlyph(tool)
  const icon = icons.get(glyph) ?? drawIcon({ lines: TOOL_GLYPHS[glyph] })
  icons.set(glyph, icon)
  return icon
}
