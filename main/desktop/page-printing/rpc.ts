import { Effect } from "effect"
import { PagePrintingRpcs } from "#shared/desktop/page-printing/rpc.ts"
import { MainWindow } from "../shell/index.ts"

export const pagePrintingRpcs = PagePrintingRpcs.toLayer(
  Effect.map(MainWindow, ({ mainWindowState }) =>
    PagePrintingRpcs.of({
      "pagePrinting.printToPdf": () =>
        Effect.promise(() => mainWindowState.window.page.printToPdf())
    })
  )
)
