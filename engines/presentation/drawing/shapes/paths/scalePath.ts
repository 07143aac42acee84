import type { GeometryPath } from "../../../reading/geometry/GeometryPath.ts"
import { EMU_PER_PIXEL } from "../../markup/emuToPixels.ts"
import { pathTokens } from "./pathTokens.ts"

export interface Scale {
  readonly x: number
  readonly y: number
}

/** From a path's own space into a box. A path without a space of its own is written in EMU. */
export function pathScale(
  { width, height }: GeometryPath,
  boxWidth: number,
  boxHeight: number
): Scale {
  return {
    x: width ? boxWidth / width : 1 / EMU_PER_PIXEL,
    y: height ? boxHeight / height : 1 / EMU_PER_PIXEL
  }
}

export function scaleCommands(commands: string, scale: Scale): string {
  return pathTokens(commands)
    .map((token) => {
      if ("command" in token) return token.command
      return token.axis ? token.value * scale[token.axis] : token.value
    })
    .join(" ")
}
