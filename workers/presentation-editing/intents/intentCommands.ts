import type { EditorCommand } from "#engines/presentation/index.ts"
import type {
  PresentationIntent,
  PresentationIntentKind
} from "#shared/records/presentations/PresentationIntent.ts"
import { PresentationEditorSessionError } from "../PresentationEditorSessionError.ts"
import type { IntentContext, IntentHandlers } from "./IntentHandler.ts"
import { shapeHandlers } from "./shapeHandlers.ts"
import { slideHandlers } from "./slideHandlers.ts"
import { textHandlers } from "./textHandlers.ts"

/** The session steps through its history itself. */
export type EditingIntent = Exclude<
  PresentationIntent,
  { readonly kind: "history.undo" | "history.redo" }
>

const handlers: Partial<IntentHandlers<EditingIntent["kind"]>> = {
  ...slideHandlers,
  ...shapeHandlers,
  ...textHandlers
}

export async function intentCommands(
  context: IntentContext,
  intent: EditingIntent
): Promise<readonly EditorCommand[]> {
  const handle = handlers[intent.kind] as
    | IntentHandlers<PresentationIntentKind>[PresentationIntentKind]
    | undefined
  if (!handle) {
    throw new PresentationEditorSessionError("editor-failed", `Nobody can do "${intent.kind}" yet.`)
  }
  return await handle(context, intent as never)
}
