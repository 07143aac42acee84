import { LocaleType, RegionService } from "@univerjs/core"
import { type ISetNumfmtCommandParams, SetNumfmtCommand } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** The grid has one money for each of its languages, and no pounds or francs. These regions pay with one that it has. */
const REGIONS: readonly (readonly [LocaleType, string])[] = [
  [LocaleType.FR_FR, "AT BE BG CY DE EE ES FI FR GR HR IE IT LT LU LV MT NL PT SI SK"],
  [LocaleType.EN_US, "AR AU CA CL CO EC MX NZ US UY"],
  [LocaleType.PT_BR, "BR"],
  [LocaleType.PL_PL, "PL"],
  [LocaleType.KO_KR, "KR"]
]

/** `"€"#,##0.00_);[Red]("€"#,##0.00)`: the grid writes all money as in English. */
const ENGLISH = /^"([^"]+)"(#,##0(?:\.0+)?)_\);\[Red\]\("\1"\2\)$/

/**
 * Offers the money of the person's region. Where it is written before its sign, it looks like that in cells, too, and in
 * the file.
 */
export function localizeMoney(api: FUniver, locale: string): Disposable | null {
  const { region = "" } = new Intl.Locale(locale)
  const [sameMoney] = REGIONS.find(([, regions]) => regions.split(" ").includes(region)) ?? []
  if (sameMoney) getGridService(api, RegionService).setRegion(sameMoney)
  const money = new Intl.NumberFormat(locale, { style: "currency", currency: "EUR" })
  if (money.formatToParts(1).at(-1)?.type !== "currency") return null
  return api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== SetNumfmtCommand.id) return
    for (const value of (params as ISetNumfmtCommandParams).values) {
      if (value.pattern) value.pattern = value.pattern.replace(ENGLISH, '$2 "$1";[Red]-$2 "$1"')
    }
  })
}
