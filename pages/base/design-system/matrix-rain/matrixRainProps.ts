export interface ColorStop {
  /** From 0 to 1. */
  readonly offset: number
  readonly color: string
}

export interface MatrixRainProps {
  /** Of the characters, where there is no gradient. */
  readonly color: string
  readonly gradient: readonly ColorStop[]
  /** Colours at equal distances. */
  readonly uniformGradient: readonly string[]
  readonly gradientOrientation: "horizontal" | "vertical"
  readonly backgroundColor: string
  readonly alphabet: string
  readonly font: string
  /** Between the characters, in pixels. */
  readonly spaceX: number
  readonly spaceY: number
  /** The share of cells with a drop, and how likely a missing drop comes at a step. */
  readonly density: number
  /** Milliseconds between two steps. */
  readonly delay: number
  /** How likely a drop dries up on its way down. */
  readonly dryRate: number
  /** How much of what was drawn before is covered at each step, from 0 to 1. */
  readonly fadeRate: number
  /** Canvas pixels for each pixel of the page. */
  readonly resolutionX: number
  readonly resolutionY: number
  readonly zIndex: number
}

const defaultProps: MatrixRainProps = {
  color: "#67ad98",
  gradient: [],
  uniformGradient: [],
  gradientOrientation: "vertical",
  backgroundColor: "#13110e",
  alphabet: "アイウエオカキクケコサシスセソタチツテト0123456789",
  font: "14px monospace",
  spaceX: 4,
  spaceY: 4,
  density: 0.05,
  delay: 60,
  dryRate: 0.4,
  fadeRate: 0.15,
  resolutionX: 1,
  resolutionY: 1,
  zIndex: 0
}

export type GivenMatrixRainProps = {
  readonly [Key in keyof MatrixRainProps]?: MatrixRainProps[Key] | null | undefined
}

/** What is left out, or null, is as usual. */
export function mergeProps(props: GivenMatrixRainProps): MatrixRainProps {
  const given = Object.entries(props).filter(([, value]) => value !== undefined && value !== null)
  return { ...defaultProps, ...Object.fromEntries(given) }
}

export function getColorGradient({
  color,
  gradient,
  uniformGradient
}: Pick<MatrixRainProps, "color" | "gradient" | "uniformGradient">): ColorStop[] {
  if (gradient.length > 0) return gradient.map((stop) => ({ ...stop }))
  if (uniformGradient.length === 0) return [{ offset: 0, color }]
  const step = 1 / Math.max(1, uniformGradient.length - 1)
  return uniformGradient.map((color, index) => ({ offset: index * step, color }))
}
