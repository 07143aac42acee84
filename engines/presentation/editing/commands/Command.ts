import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"

/** What runs each kind. Gives the next model, or throws with the kind's name in front and has changed nothing. */
export type CommandsOf<Fields> = {
  readonly [Kind in keyof Fields]: (
    source: PptxSourceModel,
    fields: Fields[Kind]
  ) => PptxSourceModel
}
