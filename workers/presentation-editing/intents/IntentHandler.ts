import type {
  EditorCommand,
  PptxSourceModel,
  SourceTransform,
  TextFit
} from "#engines/presentation/index.ts"
import type {
  IntentOf,
  PresentationIntentKind
} from "#shared/records/presentations/PresentationIntent.ts"
import type { FindRoutes } from "../diagrams/planDiagrams.ts"
import type { DrawnTables } from "../drawing/TableMeasurer.ts"
import type { ComputedShape } from "../viewSlide.ts"

/** What an intent is turned into commands with. */
export interface IntentContext {
  readonly document: PptxSourceModel
  /** What the text of a shape needs in a frame of that size, with the fonts that it is drawn in. */
  readonly fitText: (
    document: PptxSourceModel,
    slideId: string,
    shape: ComputedShape,
    frame: SourceTransform
  ) => Promise<TextFit | null>
  /** The tables of a slide as they are drawn. */
  readonly measureTables: (document: PptxSourceModel, slideNumber: number) => Promise<DrawnTables>
  /** Finds the ways of a diagram's lines. */
  readonly findRoutes: FindRoutes
}

/** The commands of one step of the history. Throws a `PresentationEditorSessionError` for what has gone. */
export type IntentHandlers<Kind extends PresentationIntentKind> = {
  readonly [Name in Kind]: (
    context: IntentContext,
    intent: IntentOf<Name>
  ) => readonly EditorCommand[] | Promise<readonly EditorCommand[]>
}
