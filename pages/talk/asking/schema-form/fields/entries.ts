import type { DateSpec, FieldOption, FieldSpec } from "./FieldSpec.ts"

/** What a widget holds: the text that was typed, or the places of the chosen options. */
export type FieldEntry = string | boolean | readonly string[] | object | null | undefined

/** The entry of a file that the service does not have yet. */
export const UPLOADING = "uploading"

export function toEntry(spec: FieldSpec, value: unknown): FieldEntry {
  switch (spec.type) {
    case "boolean":
      return value === true
    case "choice":
      return findPlace(spec.options, value)
    case "choices":
      return Array.isArray(value)
        ? value.map((one) => findPlace(spec.options, one)).filter(Boolean)
        : []
    case "list":
      return Array.isArray(value) ? value.map(toText).join("\n") : ""
    case "date":
      return typeof value === "string" ? toDateEntry(spec.level, value) : ""
    case "file":
      return typeof value === "object" ? value : null
    default:
      return toText(value)
  }
}

/** Undefined for an empty entry: the value then leaves the field out. */
export function toValue(spec: FieldSpec, entry: FieldEntry): unknown {
  switch (spec.type) {
    case "boolean":
      return entry === true
    case "choice":
      return spec.options[Number(entry || Number.NaN)]?.value
    case "choices": {
      const values = (entry as readonly string[]).map((place) => spec.options[Number(place)]?.value)
      return values.length > 0 ? values : undefined
    }
    case "file":
      return entry ?? undefined
    case "list": {
      const lines = (entry as string).split("\n")
      const items = lines.map((line) => toValue(spec.item, line.trim()))
      const values = items.filter((item) => item !== undefined)
      return values.length > 0 ? values : undefined
    }
    case "number":
      return entry ? Number(entry) : undefined
    case "date":
      return toDateValue(spec.level, entry as string)
    default:
      return entry || undefined
  }
}

/** A moment is the same for everybody, wherever the form was filled in. */
function toDateValue(level: DateSpec["level"], entry: string): string | undefined {
  if (entry === "") return undefined
  return level === "date-time" ? new Date(entry).toISOString() : entry
}

function toDateEntry(level: DateSpec["level"], value: string): string {
  const date = new Date(value)
  if (level !== "date-time" || Number.isNaN(date.getTime())) return value
  const local = new Date(date.getTime() - date.getTimezoneOffset() * 60_000)
  return local.toISOString().slice(0, -1)
}

/** As text: options of a list have no other key. */
function findPlace(options: readonly FieldOption[], value: unknown): string {
  const json = JSON.stringify(value)
  const place = options.findIndex((option) => JSON.stringify(option.value) === json)
  return place < 0 ? "" : String(place)
}

const toText = (value: unknown): string =>
  typeof value === "string"
    ? value
    : value === undefined || value === null
      ? ""
      : JSON.stringify(value)
