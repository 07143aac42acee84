/**
 * Converts between Celsius and Fahrenheit and lists both for selection: 20 °C becomes 68 °F, and
 * equal units return the value untouched.
 */
export type TemperatureUnit = "celsius" | "fahrenheit"

export const UNIT_OPTIONS = [
  { value: "celsius", label: "°C" },
  { value: "fahrenheit", label: "°F" }
] as const satisfies readonly { readonly value: TemperatureUnit; readonly label: string }[]

export function convertTemperature(
  value: number,
  from: TemperatureUnit,
  to: TemperatureUnit
): number {
  if (from === to) return value
  return to === "celsius" ? ((value - 32) * 5) / 9 : (value * 9) / 5 + 32
}
