/*
 * Decides which actions a document offers by its category, and finds an action again from its id.
 * The table of offers and the lookup share the same four constants, so an id that was offered can
 * be resolved later. Options such as shorter are not in the table themselves: they are reached
 * through the action that holds them.
 */
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import {
  IconMsgContent,
  IconPencil,
  IconTextAlignLeft,
  IconWindowBug,
  type IconComponent
} from "../../base/design-system/index.ts"

type CanvasActionId = "polish" | "length" | "shorter" | "longer" | "fix_bugs" | "add_comments"

interface CanvasActionOption {
  readonly id: CanvasActionId
  /** Its action's, where it has none of its own. */
  readonly icon?: IconComponent
}

/** What somebody can ask for in a document without a word. */
export interface CanvasAction extends CanvasActionOption {
  readonly icon: IconComponent
  readonly options?: readonly CanvasActionOption[]
}

const polish: CanvasAction = { id: "polish", icon: IconPencil }
const length: CanvasAction = {
  id: "length",
  icon: IconTextAlignLeft,
  options: [{ id: "shorter" }, { id: "longer" }]
}
const fixBugs: CanvasAction = { id: "fix_bugs", icon: IconWindowBug }
const addComments: CanvasAction = { id: "add_comments", icon: IconMsgContent }

const actions = [polish, length, fixBugs, addComments]

const offered = {
  text: { quick: [length, polish], highlight: [length, polish] },
  slides: { quick: [length, polish], highlight: [length, polish] },
  presentation: { quick: [length, polish], highlight: [polish] },
  spreadsheet: { quick: [polish], highlight: [polish] },
  table: { quick: [polish], highlight: [polish] },
  code: { quick: [fixBugs, addComments], highlight: [fixBugs, addComments] }
} as const

/** Undefined for an action that came later than this app. */
export function getAction(actionId: string): CanvasAction | undefined {
  // Ids are compared in a list, not looked up as keys of an object, so an inherited name such as
  // "toString" finds nothing.
  const action = actions.find(({ id }) => id === actionId)
  if (action) return action
  for (const { icon, options = [] } of actions) {
    const option = options.find(({ id }) => id === actionId)
    // The spread comes last, so that an option's own icon would win. "shorter" has none and keeps
    // the IconTextAlignLeft of "length".
    if (option) return { icon, ...option }
  }
  return undefined
}

/** For the document as a whole. */
export const getQuickActions = (type: string): readonly CanvasAction[] => offersOf(type).quick

/** For a selected passage. */
export const getHighlightActions = (type: string): readonly CanvasAction[] =>
  offersOf(type).highlight

/**
 * A type without a category gets the offers for code, so callers never have to handle a missing
 * row.
 */
const offersOf = (type: string) => offered[getNormalizedCanvaCategory(type) ?? "code"]
