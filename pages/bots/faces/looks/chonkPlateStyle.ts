import type { CSSProperties } from "react"
import type { ColourWay } from "./themes.ts"

/** Each way's colour among those of the design system. */
const RAMP_OF_WAY = {
  blue: "blue",
  green: "green",
  yellow: "yellow",
  orange: "orange",
  red: "red",
  purple: "lavender",
  teal: "teal",
  grey: "gray"
} as const satisfies Readonly<Record<ColourWay, string>>

/** From paper to ink, light and dark: what stands on a bot's plate takes its tints from these. */
export function chonkPlateStyle(way: ColourWay): CSSProperties {
  const ramp = RAMP_OF_WAY[way]
  return {
    "--chonk-50": `var(--bg-basic-${ramp}-subtle)`,
    "--chonk-100": `var(--bg-badge-${ramp})`,
    "--chonk-300": `var(--bg-basic-${ramp}-accent)`,
    "--chonk-700": `var(--bg-basic-${ramp}-strong)`,
    "--chonk-800": `var(--text-basic-${ramp})`,
    "--chonk-900": `var(--text-basic-${ramp})`
  } as CSSProperties
}
