/*
 * Works out idx, order and uniqueId for series that are added behind those of a chart. The two
 * numbers go on from the highest in use, and the id counts up from the last one found in the
 * series, past any that the chart has already. Numbers that are invalid or used twice are refused,
 * since nothing could be continued from them.
 */
import type { EditableElement } from "../../../office-files/index.ts"

/**
 * The largest unsigned number of 32 bits.
 */
const LARGEST = 4_294_967_295
const CHART_2014 = "http://schemas.microsoft.com/office/drawing/2014/chart"

export interface SeriesIdentity {
  readonly idx: number
  readonly order: number
  /** Absent where no series has one. */
  readonly uniqueId?: string
}

/** For series that come behind those of a chart. */
export function nextSeriesIdentities(
  chartSpace: EditableElement,
  series: readonly EditableElement[],
  count: number
): readonly SeriesIdentity[] {
  // The count is negative when a chart gets fewer series than it has. Nothing is checked then, as
  // no number is needed.
  if (count <= 0) return []
  // Each of the two is continued by itself: with idx 0 and 4 but order 0 and 1, the next series
  // gets idx 5 and order 2.
  const [idx, order] = (["idx", "order"] as const).map((name) => {
    const values = series.map((one) => identityValue(one, name))
    if (new Set(values).size < values.length) {
      throw new Error("chart series idx/order values must be unique")
    }
    // Needs at least one series, as the highest of none would be minus infinity.
    const highest = Math.max(...values)
    if (highest + count > LARGEST) {
      throw new Error("chart series idx/order values cannot be extended")
    }
    return highest
  })
  // Searches the whole chart, not just its series. Values that are no GUID are passed over.
  const known = uniqueIdsIn(chartSpace).flatMap(
    (element) => readGuid(element.get("val") ?? "") ?? []
  )
  const used = new Set(known.map(({ digits }) => digits))
  // If the last series has no id, that of an earlier one serves.
  const last = series.flatMap(uniqueIdsIn).at(-1)?.get("val")
  let previous = last === undefined ? undefined : readGuid(last)
  return Array.from({ length: count }, (_, place) => {
    // Stays undefined if there was no id to start from, and the new series get none.
    previous &&= nextGuid(previous, used)
    if (previous) used.add(previous.digits)
    return {
      idx: idx! + 1 + place,
      order: order! + 1 + place,
      ...(previous && { uniqueId: writeGuid(previous) })
    }
  })
}

/**
 * A missing element reads as empty text, which Number would turn into 0, so the digits are tested
 * too.
 */
function identityValue(series: EditableElement, name: "idx" | "order"): number {
  const [element, ...others] = series.childrenNamed(name)
  const written = element?.get("val") ?? ""
  const value = Number(written)
  if (others.length > 0 || !/^\d+$/.test(written) || value > LARGEST) {
    throw new Error(`chart series ${name} value is invalid`)
  }
  return value
}

/** Prefixes are free, so it is their namespace that tells. */
export const uniqueIdsIn = (element: EditableElement): readonly EditableElement[] =>
  element.elements.flatMap((child) => {
    // For c16:uniqueId this leaves c16, and for a name without a prefix the empty text.
    const prefix = child.name.slice(0, -child.local.length - 1)
    const isIt = child.local === "uniqueId" && child.namespaceOf(prefix) === CHART_2014
    return isIt ? [child] : uniqueIdsIn(child)
  })

/**
 * Keeps how an id was written beside its digits, so that the next one is written the same way.
 */
interface Guid {
  /** Thirty-two of them, in upper case. */
  readonly digits: string
  readonly hasBraces: boolean
  readonly isLowerCase: boolean
}

/** Undefined for what is none. */
function readGuid(text: string): Guid | undefined {
  const [, open, body, close] =
    /^(\{?)([\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12})(\}?)$/i.exec(text) ?? []
  if (body === undefined) return undefined
  if ((open === "") !== (close === "")) throw new Error("chart series uniqueId value is invalid")
  const digits = body.replaceAll("-", "").toUpperCase()
  // An id without any letters counts as lower case.
  return { digits, hasBraces: open !== "", isLowerCase: body === body.toLowerCase() }
}

function nextGuid(previous: Guid, used: ReadonlySet<string>): Guid {
  let { digits } = previous
  do {
    // Wraps round to zero after the largest, so the number never outgrows its 32 digits.
    const next = BigInt.asUintN(128, BigInt(`0x${digits}`) + 1n)
    // Leading zeros are lost in the number and have to be put back.
    digits = next.toString(16).toUpperCase().padStart(32, "0")
  } while (used.has(digits))
  return { ...previous, digits }
}

function writeGuid({ digits, hasBraces, isLowerCase }: Guid): string {
  // Sets dashes after 8, 12, 16 and 20 digits; the last twelve stay together.
  const text = digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-")
  const guid = isLowerCase ? text.toLowerCase() : text
  return hasBraces ? `{${guid}}` : guid
}
