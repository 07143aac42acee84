/*
 * Draws the logo cropped to 140 by 100 units; the height follows the width, so 28 gives 20.
 */
import { SivoLogo } from "../../base/design-system/index.ts"

const LOGO_WIDTH_PX = 28

/** Tells whose question it is. */
export function PixelLogo({ width = LOGO_WIDTH_PX }: { readonly width?: number }) {
  return (
    <SivoLogo
      aria-hidden
      viewBox="11 31 140 100"
      width={width}
      height={(width * 100) / 140}
      shapeRendering="crispEdges"
    />
  )
}
