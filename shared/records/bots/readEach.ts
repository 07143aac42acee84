import type { z } from "zod"
import { isRecord } from "../../helpers/values/isRecord.ts"

/** What somebody newer or older has said that this version can't read. */
export interface SkewReport {
  readonly value: Readonly<Record<string, unknown>>
}

let tell: (report: SkewReport) => void = () => {}

/** Each program says once where its reports go. */
export const reportSkewTo = (sink: (report: SkewReport) => void): void => {
  tell = sink
}

export const reportSkew = (report: SkewReport): void => tell(report)

export interface ReadItems<Item> {
  readonly read: Item[]
  readonly dropped: unknown[]
}

/** One bad item costs no other one. Reports name its kind alone: the rest may be private. */
export function readEach<Item>(
  items: readonly unknown[],
  schema: z.ZodType<Item>,
  kindKeys: readonly string[]
): ReadItems<Item> {
  const read: Item[] = []
  const dropped: unknown[] = []
  for (const item of items) {
    const result = schema.safeParse(item)
    if (result.success) {
      read.push(result.data)
      continue
    }
    dropped.push(item)
    reportSkew({ value: pick(item, kindKeys) })
  }
  return { read, dropped }
}

const pick = (item: unknown, keys: readonly string[]): Readonly<Record<string, unknown>> =>
  isRecord(item)
    ? Object.fromEntries(
        keys.filter((key) => Object.hasOwn(item, key)).map((key) => [key, item[key]])
      )
    : {}
