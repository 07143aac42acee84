import { getChild, type XmlNode } from "../../../office-files/index.ts"
import { childNumber, childVal } from "./chartNumbers.ts"
import { parseTitleText } from "./chartTitles.ts"

const UNITS: ReadonlyMap<string | undefined, readonly [size: number, name: string]> = new Map([
  ["hundreds", [1e2, "Hundreds"]],
  ["thousands", [1e3, "Thousands"]],
  ["tenThousands", [1e4, "x 10000"]],
  ["hundredThousands", [1e5, "x 100000"]],
  ["millions", [1e6, "Millions"]],
  ["tenMillions", [1e7, "x 10000000"]],
  ["hundredMillions", [1e8, "x 100000000"]],
  ["billions", [1e9, "Billions"]],
  ["trillions", [1e12, "Trillions"]]
])

/** What the numbers of a value axis are divided by before they are shown. */
export function parseDisplayUnit(axis: XmlNode | undefined): number | undefined {
  const units = getChild(axis, "dispUnits")
  const size = childNumber(units, "custUnit") ?? UNITS.get(childVal(units, "builtInUnit"))?.[0]
  return size !== undefined && size > 0 ? size : undefined
}

/** What stands beside the axis to say so, unless the author took it away. */
export function parseDisplayUnitLabel(axis: XmlNode | undefined): string | undefined {
  const units = getChild(axis, "dispUnits")
  const label = getChild(units, "dispUnitsLbl")
  const size = parseDisplayUnit(axis)
  if (label === undefined || size === undefined) return undefined
  return parseTitleText(label) ?? UNITS.get(childVal(units, "builtInUnit"))?.[1] ?? `x ${size}`
}
