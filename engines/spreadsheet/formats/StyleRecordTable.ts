import { XlsxRefusalError } from "../../office-files/index.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"

export interface StyleRecords {
  /** Those of the file, as written. */
  readonly existing: readonly string[]
  /** Such as "cell format". */
  readonly kind: string
  /** One more than the highest place that the workbook names. */
  readonly requiredSize: number
  /** For a list that the file lacks. */
  readonly defaults: readonly string[]
}

/** One list of the styles part. It only grows at its end, so that every cell keeps its look. */
export interface StyleRecordTable {
  /** The first record, where there is none. */
  get(place: number): string
  /** The place of this very record, which is added if there is none. */
  add(xml: string): number
  /** What the file needs at the end of its list: all of one that it lacks. Copies alone are never written. */
  added(): readonly string[]
  /** The place of the first new record. */
  firstAdded(): number | undefined
}

export function createStyleRecordTable({
  existing,
  kind,
  requiredSize,
  defaults
}: StyleRecords): StyleRecordTable {
  const records = existing.length > 0 ? [...existing] : [...defaults]
  const filler = records[0] ?? ""
  const size = Math.min(requiredSize, EXCEL_LIMITS.cellFormats)
  while (records.length < size) records.push(filler)
  const paddedSize = records.length
  const places = new Map<string, number>()
  for (const [place, xml] of records.entries()) {
    if (!places.has(xml)) places.set(xml, place)
  }
  return {
    get: (place) => records[place] ?? filler,
    add(xml) {
      const known = places.get(xml)
      if (known !== undefined) return known
      if (records.length < requiredSize) {
        throw new XlsxRefusalError(
          "unsupported_source",
          `Cannot add a ${kind}: the workbook references ${kind} ${requiredSize - 1}, which no record defines and the table cannot be padded to.`
        )
      }
      const place = records.length
      records.push(xml)
      places.set(xml, place)
      return place
    },
    added: () =>
      existing.length > 0 && records.length === paddedSize ? [] : records.slice(existing.length),
    firstAdded: () => (records.length === paddedSize ? undefined : paddedSize)
  }
}
