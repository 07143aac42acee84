import { LocaleType } from "@univerjs/core"
import { UniverSheetsCoreWorkerPreset } from "@univerjs/preset-sheets-core/worker"
import { createUniver } from "@univerjs/presets"
import { createTextFunction } from "./createTextFunction.ts"
import { dropResultFormats } from "./dropResultFormats.ts"
import { fillFixedRanges } from "./fillFixedRanges.ts"
import { keepRulesApart } from "./keepRulesApart.ts"
import { readColumnNames } from "./readColumnNames.ts"
import { readSpilledRanges } from "./readSpilledRanges.ts"

// Whoever waits for the lock learns that the worker has ended, however that came.
void navigator.locks.request(name, async () => {
  postMessage("started")
  await new Promise(() => {})
})

/**
 * Computes the formulas of a workbook that a page shows. The grid itself speaks with it. Its name begins with how the
 * person writes numbers and dates, such as "de-AT".
 */
const [numberLocale = ""] = name.split(" ")
const { univerAPI } = createUniver({
  locale: LocaleType.EN_US,
  locales: { [LocaleType.EN_US]: {} },
  presets: [
    UniverSheetsCoreWorkerPreset({
      formula: { function: [[createTextFunction(numberLocale), "TEXT"]] }
    })
  ]
})
dropResultFormats(univerAPI)
fillFixedRanges()
keepRulesApart()
readColumnNames(univerAPI)
readSpilledRanges()
