/** As many digits as only the result of a calculation has: 0.1 + 0.2 is 0.30000000000000004. */
const longNumber = /\d+\.\d{6,}/g
const fewestCharacters = 17

/** Writes what a program has worked out as people would. Everything else stays as it is. */
export function dropFloatNoise(value: unknown): unknown {
  if (typeof value === "number") return Number(roundOff(String(value)))
  return typeof value === "string" ? value.replaceAll(longNumber, roundOff) : value
}

/** A third has all its digits by right, so only a number that becomes much shorter is rounded. */
function roundOff(number: string): string {
  if (number.length < fewestCharacters) return number
  const rounded = String(Number(Number(number).toPrecision(12)))
  return rounded.length < number.length - 5 ? rounded : number
}
