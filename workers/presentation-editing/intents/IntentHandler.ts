import type { EditorCommand, PptxSourceModel } from "#engines/presentation/index.ts"
import type {
  IntentOf,
  PresentationIntentKind
} from "#shared/records/presentations/PresentationIntent.ts"

/** What an intent is turned into commands with. */
export interface IntentContext {
  readonly document: PptxSourceModel
}

/** The commands of one step of the history. Throws a `PresentationEditorSessionError` for what has gone. */
export type IntentHandlers<Kind extends PresentationIntentKind> = {
  readonly [Name in Kind]: (
    context: IntentContext,
    intent: IntentOf<Name>
  ) => readonly EditorCommand[] | Promise<readonly EditorCommand[]>
}
