import { XlsxRefusalError } from "../../office-files/index.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"

export interface StyleRecords {
  /** Those of the file, as written. */
  readonly existing: readonly string[]
  /** Such as "cell format". */
  readonly kind: string
  /** One more than the highest place that cells name. */
  readonly requiredSize: number
  /** For a list that the file lacks. */
  readonly defaults: readonly string[]
}

/** One list of the styles part. It only grows at its end, so that every cell keeps its look. */
export class StyleRecordTable {
  readonly #existingCount: number
  readonly #kind: string
  readonly #requiredSize: number
  readonly #records: string[]
  readonly #filler: string
  readonly #paddedSize: number
  readonly #places = new Map<string, number>()

  constructor({ existing, kind, requiredSize, defaults }: StyleRecords) {
    this.#existingCount = existing.length
    this.#kind = kind
    this.#requiredSize = requiredSize
    this.#records = existing.length > 0 ? [...existing] : [...defaults]
    this.#filler = this.#records[0] ?? ""
    const size = Math.min(requiredSize, EXCEL_LIMITS.cellFormats)
    while (this.#records.length < size) this.#records.push(this.#filler)
    this.#paddedSize = this.#records.length
    for (const [place, xml] of this.#records.entries()) {
      if (!this.#places.has(xml)) this.#places.set(xml, place)
    }
  }

  get(place: number): string {
    return this.#records[place] ?? this.#filler
  }

  /** The place of this very record, which is added if there is none. */
  add(xml: string): number {
    const known = this.#places.get(xml)
    if (known !== undefined) return known
    if (this.#records.length < this.#requiredSize) {
      throw new XlsxRefusalError(
        "unsupported_source",
        `Cannot add a ${this.#kind}: the workbook references ${this.#kind} ${this.#requiredSize - 1}, which no record defines and the table cannot be padded to.`
      )
    }
    const place = this.#records.length
    this.#records.push(xml)
    this.#places.set(xml, place)
    return place
  }

  /** What the file needs at the end of its list. Copies alone are never written. */
  added(): readonly string[] {
    if (this.#records.length === this.#paddedSize) return []
    return this.#records.slice(this.#existingCount)
  }

  firstAdded(): number | undefined {
    return this.#records.length > this.#paddedSize ? this.#paddedSize : undefined
  }
}
