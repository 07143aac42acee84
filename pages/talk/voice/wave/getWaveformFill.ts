interface CallFill {
  readonly peak: string
  readonly high: string
  readonly mid: string
  readonly low: string
}

/** "person": whoever sits here speaks. */
const CALL_FILLS = {
  person: { peak: "#2c7767", high: "#358b78", mid: "#4a9c88", low: "#67ad98" }
} satisfies Record<string, CallFill>

/** "active": the agent speaks. */
export type WaveformVariant = "idle" | "active" | keyof typeof CALL_FILLS

/** The colour of a cell that is lit. Row 0 is the highest. */
export function getWaveformFill(level: number, row: number, variant: WaveformVariant): string {
  const isUpper = row < 2
  if (variant === "idle") {
    if (level >= 4) return isUpper ? "#bbb8b1" : "#c5c2bb"
    return level >= 3 ? "#c9c6bf" : "#d1cec7"
  }
  if (variant !== "active") {
    const { peak, high, mid, low } = CALL_FILLS[variant]
    if (level >= 4) return isUpper ? peak : high
    return level >= 3 ? mid : low
  }
  if (level >= 4) return isUpper ? "#ff4f1f" : "#ff681f"
  if (level >= 3) return row === 1 ? "#ff5f1f" : "#ff7620"
  return "#ff7b17"
}
