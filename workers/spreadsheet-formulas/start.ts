import { LocaleType } from "@univerjs/core"
import { UniverSheetsCoreWorkerPreset } from "@univerjs/preset-sheets-core/worker"
import { createUniver } from "@univerjs/presets"

/** Computes the formulas of a workbook that a page shows. The grid itself speaks with it. */
createUniver({
  locale: LocaleType.EN_US,
  locales: { [LocaleType.EN_US]: {} },
  presets: [UniverSheetsCoreWorkerPreset()]
})
