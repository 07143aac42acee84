/*
 * Times parseDelimited against papaparse on one generated table, with both given a comma. The
 * check holds while our reader needs at most 1.5 times as long as papaparse.
 */
import { createRequire } from "node:module"
import { busyMs } from "#scripts/measure.ts"
import type { Bench } from "#scripts/measure.ts"
import { parseDelimited } from "./parseDelimited.ts"

const papa = createRequire(import.meta.url)("papaparse") as {
  readonly parse: (text: string, options: { readonly delimiter: string }) => unknown
}

/**
 * The second field holds both a comma and doubled quotes, so each row also takes the slower way
 * through quoted text.
 */
const row = (number: number): string =>
  `${number},"Cod, ""fresh""",14.50,The one at the church,${number * 7}\n`
const text = Array.from({ length: 80_000 }, (_, number) => row(number)).join("")

export default [
  {
    name: `a table of ${(text.length / 1e6).toFixed(1)} MB, read and counted, against papaparse`,
    measure: () => busyMs(() => parseDelimited(text, ",")),
    limit: { times: 1.5, of: () => busyMs(() => papa.parse(text, { delimiter: "," })) }
  }
] satisfies Bench[]
