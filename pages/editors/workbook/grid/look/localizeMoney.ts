import { type ISetNumfmtCommandParams, SetNumfmtCommand } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../../univer/disposables.ts"

/** `"€"#,##0.00_);[Red]("€"#,##0.00)`: the grid writes all money as in English. */
const ENGLISH = /^"([^"]+)"(#,##0(?:\.0+)?)_\);\[Red\]\("\1"\2\)$/

/** Where money is written before its sign, it looks like that in cells, too, and in the file. */
export function localizeMoney(api: FUniver, locale: string): Disposable | null {
  const money = new Intl.NumberFormat(locale, { style: "currency", currency: "EUR" })
  if (money.formatToParts(1).at(-1)?.type !== "currency") return null
  return api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== SetNumfmtCommand.id) return
    for (const value of (params as ISetNumfmtCommandParams).values) {
      if (value.pattern) value.pattern = value.pattern.replace(ENGLISH, '$2 "$1";[Red]-$2 "$1"')
    }
  })
}
