import {
  type ISetSuperTableMutationParam,
  LexerTreeBuilder,
  SetSuperTableMutation
} from "@univerjs/engine-formula"
import type { FUniver } from "@univerjs/presets"
import { splitFormula } from "#engines/spreadsheet/index.ts"

/** Formulas use these signs themselves. In the name of a column, an apostrophe stands before each. */
const SIGNS = "'#[]@"
/** Of characters that no text has. */
const FIRST_MARK = 0xe_000

/**
 * The grid takes the apostrophes in Sales[Price '[€']] for the quotes of a sheet, and comes to an error. It gets other
 * characters for such signs, here and in the names that the table has.
 */
export function readColumnNames(api: FUniver): void {
  const { prototype } = LexerTreeBuilder
  const build = Reflect.get(prototype, "treeBuilder")
  prototype.treeBuilder = function buildWithMarks(formula, ...options) {
    return build.call(this, formula.includes("'") ? markFormula(formula) : formula, ...options)
  }
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== SetSuperTableMutation.id) return
    const { titleMap } = (params as ISetSuperTableMutationParam).reference
    if (!(titleMap instanceof Map)) return
    for (const [name, place] of Array.from(titleMap)) titleMap.set(markSigns(name), place)
  })
}

const markFormula = (formula: string): string =>
  splitFormula(formula)
    .map(({ kind, text }) =>
      kind === "brackets" ? text.replaceAll(/'['#[\]@]/g, (sign) => markSigns(sign.slice(1))) : text
    )
    .join("")

const markSigns = (name: string): string =>
  name.replaceAll(/['#[\]@]/g, (sign) => String.fromCharCode(FIRST_MARK + SIGNS.indexOf(sign)))
