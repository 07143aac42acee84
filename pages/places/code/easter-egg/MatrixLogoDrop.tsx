/*
 * Draws one logo and hands its numbers to the style sheet as custom properties, with their units
 * added. Position, size, timing and opacity come from the drop, the sideways drift from its index.
 */
import type { CSSProperties } from "react"
import { SivoOskaCodeLogo } from "../../../base/design-system/index.ts"

export interface LogoDrop {
  /** Of the window's width. */
  readonly leftPercent: number
  /** In pixels. */
  readonly size: number
  readonly durationMs: number
  readonly delayMs: number
  readonly opacity: number
}

export interface MatrixLogoDropProps {
  readonly drop: LogoDrop
  readonly index: number
}

export function MatrixLogoDrop({ drop, index }: MatrixLogoDropProps) {
  // Even indexes drift by 28px and odd ones by -28px, so neighbours in the list part. The cast is
  // needed because CSSProperties knows no custom properties.
  const style = {
    "--drop-left": `${drop.leftPercent}%`,
    "--drop-size": `${drop.size}px`,
    "--drop-duration": `${drop.durationMs}ms`,
    "--drop-delay": `${drop.delayMs}ms`,
    "--drop-opacity": String(drop.opacity),
    "--drop-drift": index % 2 === 0 ? "28px" : "-28px"
  } as CSSProperties
  return (
    <SivoOskaCodeLogo aria-hidden className="konami-matrix-easter-egg__logo-drop" style={style} />
  )
}
