/** Values by the names of guides. Angles are in sixty-thousandths of a degree. */
export type GuideTable = ReadonlyMap<string, number>

export const FULL_TURN = 21_600_000
export const HALF_TURN = FULL_TURN / 2

export function toRadians(angle: number): number {
  return (angle * Math.PI) / HALF_TURN
}

/** The value of a formula, its operator first. It is always finite: what has no value is 0. */
export function evaluateFormula(tokens: readonly string[], guides: GuideTable): number {
  const value = calculate(
    tokens[0],
    resolveOperand(tokens[1], guides),
    resolveOperand(tokens[2], guides),
    resolveOperand(tokens[3], guides)
  )
  return Number.isFinite(value) ? value : 0
}

/** An operand is the name of a guide or a number. */
export function resolveOperand(operand: string | undefined, guides: GuideTable): number {
  if (operand === undefined) return 0
  const value = guides.get(operand) ?? Number(operand)
  return Number.isFinite(value) ? value : 0
}

function calculate(operator: string | undefined, x: number, y: number, z: number): number {
  switch (operator) {
    case "val":
      return x
    case "+-":
      return x + y - z
    case "*/":
      return z === 0 ? 0 : (x * y) / z
    case "+/":
      return z === 0 ? 0 : (x + y) / z
    case "pin":
      if (y < x) return x
      return y > z ? z : y
    case "min":
      return Math.min(x, y)
    case "max":
      return Math.max(x, y)
    case "abs":
      return Math.abs(x)
    case "sqrt":
      return x < 0 ? 0 : Math.sqrt(x)
    case "sin":
      return x * Math.sin(toRadians(y))
    case "cos":
      return x * Math.cos(toRadians(y))
    case "tan":
      return x * Math.tan(toRadians(y))
    case "at2":
      return (Math.atan2(y, x) * HALF_TURN) / Math.PI
    case "mod":
      return Math.hypot(x, y, z)
    case "cat2":
      return x * Math.cos(Math.atan2(z, y))
    case "sat2":
      return x * Math.sin(Math.atan2(z, y))
    case "?:":
      return x > 0 ? y : z
    default:
      return 0
  }
}
