import { LocaleType } from "@univerjs/core"
import { UniverSheetsCoreWorkerPreset } from "@univerjs/preset-sheets-core/worker"
import { createUniver } from "@univerjs/presets"
import { createTextFunction } from "./createTextFunction.ts"
import { dropResultFormats } from "./dropResultFormats.ts"
import { keepRulesApart } from "./keepRulesApart.ts"

/**
 * Computes the formulas of a workbook that a page shows. The grid itself speaks with it. Its name says how the person
 * writes numbers and dates, such as "de-AT".
 */
const { univerAPI } = createUniver({
  locale: LocaleType.EN_US,
  locales: { [LocaleType.EN_US]: {} },
  presets: [
    UniverSheetsCoreWorkerPreset({
      formula: { function: [[createTextFunction(self.name), "TEXT"]] }
    })
  ]
})
dropResultFormats(univerAPI)
keepRulesApart()
