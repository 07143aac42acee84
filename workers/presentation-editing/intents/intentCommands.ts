import type { EditorCommand } from "#engines/presentation/index.ts"
import type {
  PresentationIntent,
  PresentationIntentKind
} from "#shared/records/presentations/PresentationIntent.ts"
import { withGrownTable } from "../diagrams/withGrownTable.ts"
import { clipboardHandlers } from "./clipboardHandlers.ts"
import { deckHandlers } from "./deckHandlers.ts"
import { diagramHandlers } from "./diagramHandlers.ts"
import type { IntentContext, IntentHandlers } from "./IntentHandler.ts"
import { lineHandlers } from "./lineHandlers.ts"
import { pictureHandlers } from "./pictureHandlers.ts"
import { shapeHandlers } from "./shapeHandlers.ts"
import { slideHandlers } from "./slideHandlers.ts"
import { tableHandlers } from "./tableHandlers.ts"
import { textHandlers } from "./textHandlers.ts"

/** The session steps through its history itself. */
export type EditingIntent = Exclude<
  PresentationIntent,
  { readonly kind: "history.undo" | "history.redo" }
>

const handlers: IntentHandlers<EditingIntent["kind"]> = {
  ...slideHandlers,
  ...clipboardHandlers,
  ...shapeHandlers,
  ...lineHandlers,
  ...diagramHandlers,
  ...pictureHandlers,
  ...deckHandlers,
  ...tableHandlers,
  ...textHandlers
}

export async function intentCommands(
  context: IntentContext,
  intent: EditingIntent
): Promise<readonly EditorCommand[]> {
  const handle = handlers[
    intent.kind
  ] as IntentHandlers<PresentationIntentKind>[PresentationIntentKind]
  const commands = await handle(context, intent as never)
  return "target" in intent ? await withGrownTable(context, intent.target, commands) : commands
}
