/*
 * Works out, for a move of cells, which conditional formatting rules must change, and returns the
 * steps that do and undo it. Each rule is put into the form of an annotation, followed through the
 * move like the annotations of the file, and turned back into a rule of the grid. The steps run an
 * operation registered here, so they work only in a grid where the outer function has been called.
 */
import { CommandType, ICommandService, type IMutationInfo } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  ConditionalFormattingRuleModel,
  type IConditionFormattingRule
} from "@univerjs/sheets-conditional-formatting"
import type { FWorkbook } from "@univerjs/sheets/facade"
import {
  type CellMove,
  findCorner,
  findFirstCell,
  followAnnotation,
  restateFormula
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { Steps } from "./followingFormulas.ts"

/** Nobody has changed a rule: its cells are elsewhere. */
const SET_RULES = "workbook.operation.set-rules"

/** Lets the rules that colour cells go on to colour the same ones. A save finds them among the annotations. */
export function createFollowingRules(api: FUniver, workbook: FWorkbook): (move: CellMove) => Steps {
  const model = getGridService(api, ConditionalFormattingRuleModel)
  const unitId = workbook.getId()
  getGridService(api, ICommandService).registerCommand({
    id: SET_RULES,
    type: CommandType.OPERATION,
    // Redo and undo share this handler. Both carry whole rules, which take the place of those with
    // the same cfId.
    handler(_, { sheetId, rules }: { sheetId: string; rules: IConditionFormattingRule[] }) {
      for (const rule of rules) model.setRule(unitId, sheetId, rule, rule.cfId)
      return true
    }
  })
  const toOperation = (sheetId: string, rules: IConditionFormattingRule[]): IMutationInfo => ({
    id: SET_RULES,
    params: { sheetId, rules }
  })
  return (move) => {
    const steps: Steps = { redos: [], undos: [] }
    for (const [sheetId, rules] of model.getUnitRules(unitId) ?? []) {
      const sheetName = workbook.getSheetBySheetId(sheetId)?.getSheetName() ?? ""
      const changed = rules.flatMap((rule) => {
        const after = followRule(rule, sheetName, move)
        // The grid writes into its own one.
        return after === rule ? [] : [{ before: { ...rule }, after }]
      })
      if (changed.length === 0) continue
      steps.redos.push(
        toOperation(
          sheetId,
          changed.map(({ after }) => after)
        )
      )
      steps.undos.push(
        toOperation(
          sheetId,
          changed.map(({ before }) => before)
        )
      )
    }
    return steps
  }
}

function followRule(
  rule: IConditionFormattingRule,
  sheetName: string,
  move: CellMove
): IConditionFormattingRule {
  const formulas = listFormulas(rule.rule)
  // The grid has them for the first cell.
  const inFile = formulas.map((formula) =>
    restateFormula(formula, findFirstCell(rule.ranges), findCorner(rule.ranges))
  )
  // The formulas are now relative to the corner, as followAnnotation gets them; the way back below
  // has to reverse exactly this.
  const format = { kind: "format", ranges: rule.ranges, formulas: inFile } as const
  const followed = followAnnotation(format, sheetName, move)
  // The same object back means that the move doesn't touch the rule. Returning the rule itself
  // lets the caller tell by identity that there is no step to make.
  if (!followed || followed === format) return rule
  const { ranges } = followed
  // Pairs old texts with new ones by place, so followed.formulas must keep the order of
  // listFormulas.
  const now = new Map(
    formulas.map((formula, place) => [
      formula,
      restateFormula(followed.formulas[place]!, findCorner(ranges), findFirstCell(ranges))
    ])
  )
  return { ...rule, ranges: [...ranges], rule: withFormulas(rule.rule, now) }
}

/**
 * Searches a rule at any depth. Any string that starts with "=" counts as a formula; null has the
 * type "object" too, hence the second test.
 */
function listFormulas(part: unknown): readonly string[] {
  if (typeof part === "string") return part.startsWith("=") ? [part] : []
  return typeof part === "object" && part ? Object.values(part).flatMap(listFormulas) : []
}

/**
 * Going through JSON gives a deep copy, so the old rule stays intact for the undo. Strings that
 * aren't in the map pass unchanged.
 */
const withFormulas = <Part>(part: Part, formulas: ReadonlyMap<string, string>): Part =>
  JSON.parse(
    JSON.stringify(part, (_, value: unknown) =>
      typeof value === "string" ? (formulas.get(value) ?? value) : value
    )
  ) as Part
