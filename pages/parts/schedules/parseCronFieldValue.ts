/** What one field of a cron expression says. */
export type CronFieldValue =
  | CronAny
  | CronSingle
  | CronRange
  | { readonly type: "list"; readonly values: readonly (CronSingle | CronRange)[] }
  | {
      readonly type: "step"
      readonly base: CronAny | CronSingle | CronRange
      readonly step: number
    }

interface CronAny {
  readonly type: "any"
}

interface CronSingle {
  readonly type: "single"
  readonly value: number
}

interface CronRange {
  readonly type: "range"
  readonly from: number
  readonly to: number
}

/** The tokens that a field takes, in lower case, with what they stand for. */
export type CronFieldConfig = ReadonlyMap<string, number>

/** Null for anything else than a field's text. */
export function parseCronFieldValue(text: string, config: CronFieldConfig): CronFieldValue | null {
  const [base = "", step, ...more] = text.split("/")
  if (more.length > 0) return null
  const value = parseCronAnyValue(base) ?? parseCronRangeItem(base, config)
  // A list is tried only without a slash, so "1,15/2" is null: its base "1,15" is neither a single
  // value nor a range.
  if (step === undefined) return value ?? parseCronListValue(text, config)
  const count = parseStepNumber(step)
  return value && count !== null ? { type: "step", base: value, step: count } : null
}

const parseCronAnyValue = (text: string): CronAny | null => (text === "*" ? { type: "any" } : null)

/**
 * The map is the only check of bounds: where its keys end at 59, "61" finds nothing and gives
 * null. Its keys are in lower case, so "MON" is lowered before the lookup.
 */
function parseCronSingleValue(text: string, config: CronFieldConfig): CronSingle | null {
  const value = config.get(text.toLowerCase())
  return value === undefined ? null : { type: "single", value }
}

function parseCronRangeValue(text: string, config: CronFieldConfig): CronRange | null {
  const [from, to, ...more] = text.split("-").map((end) => config.get(end.toLowerCase()))
  // A range can't wrap around: "5-1" is null, and so is "fri-mon" where these stand for 5 and 1.
  if (from === undefined || to === undefined || more.length > 0 || from > to) return null
  return { type: "range", from, to }
}

const parseCronRangeItem = (text: string, config: CronFieldConfig): CronSingle | CronRange | null =>
  parseCronSingleValue(text, config) ?? parseCronRangeValue(text, config)

function parseCronListValue(text: string, config: CronFieldConfig): CronFieldValue | null {
  const parts = text.split(",")
  // Unreadable parts drop out here, which the comparison of lengths then notices: "1,x,3" has
  // three parts but two values, so the whole list is null.
  const values = parts.flatMap((part) => parseCronRangeItem(part, config) ?? [])
  return parts.length > 1 && values.length === parts.length ? { type: "list", values } : null
}

/**
 * Takes 1 to 9999 without leading zeros, so "0" and "05" are null.
 */
const parseStepNumber = (text: string): number | null =>
  /^[1-9]\d{0,3}$/.test(text) ? Number(text) : null
