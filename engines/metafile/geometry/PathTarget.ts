/** Takes figures of lines and curves. */
export interface FigureTarget {
  moveTo(x: number, y: number): void
  lineTo(x: number, y: number): void
  bezierCurveTo(cp1x: number, cp1y: number, cp2x: number, cp2y: number, x: number, y: number): void
  closePath(): void
}

/** Takes the parts of a path. On a surface, points go through the transform of the moment. */
export interface PathTarget extends FigureTarget {
  arcTo(x1: number, y1: number, x2: number, y2: number, radius: number): void
  ellipse(
    cx: number,
    cy: number,
    rx: number,
    ry: number,
    rotation: number,
    startAngle: number,
    endAngle: number,
    counterclockwise?: boolean
  ): void
  rect(x: number, y: number, w: number, h: number): void
}

export type FillRule = "nonzero" | "evenodd"
