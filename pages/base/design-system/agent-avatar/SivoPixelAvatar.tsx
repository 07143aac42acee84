import { cn } from "../kit/cn.ts"
import type { AgentAvatarProps } from "./AgentAvatar.tsx"

/** Rows of cells, each the colour of its square, or nothing where the ground shows. */
export type AvatarPixels = readonly (readonly (string | null)[])[]

export interface SivoPixelAvatarProps extends AgentAvatarProps {
  readonly data: AvatarPixels
}

export function SivoPixelAvatar({ data, size = 24, animation, className }: SivoPixelAvatarProps) {
  const columns = Math.max(0, ...data.map((row) => row.length))
  return (
    <svg
      viewBox={`0 0 ${columns} ${data.length}`}
      width={size}
      height={size}
      shapeRendering="crispEdges"
      aria-hidden
      className={cn("shrink-0", animation === "entry" && "animate-settle", className)}
    >
      {[...outlineColors(data)].map(([color, outline]) => (
        <path key={color} fill={color} d={outline} />
      ))}
    </svg>
  )
}

/** One path for each colour: an avatar of 64 squares then costs a few elements only. */
function outlineColors(data: AvatarPixels): ReadonlyMap<string, string> {
  const outlines = new Map<string, string>()
  for (const [y, row] of data.entries()) {
    for (const [x, color] of row.entries()) {
      if (color) outlines.set(color, `${outlines.get(color) ?? ""}M${x} ${y}h1v1h-1z`)
    }
  }
  return outlines
}
