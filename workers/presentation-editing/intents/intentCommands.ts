/*
 * Finds the handler for an intent and returns the commands that carry it out, without changing the
 * document it was given. Intents with a target have their commands passed through `withGrownTable`
 * afterwards. A list of formats is split into runs of equal ones, and each run is worked out on
 * the document that the runs before it have produced.
 */
import { type EditorCommand, runCommands } from "#engines/presentation/index.ts"
import type {
  IntentOf,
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
import { formatTexts, textHandlers } from "./textHandlers.ts"

/** The session steps through its history itself. */
export type EditingIntent = Exclude<
  PresentationIntent,
  { readonly kind: "history.undo" | "history.redo" }
>

/**
 * The type asks for a handler for each kind, so a new intent without one doesn't compile.
 */
const handlers: IntentHandlers<EditingIntent["kind"]> = {
  async "elements.format"(context, { changes }) {
    const commands: EditorCommand[] = []
    let { document } = context
    let next: readonly EditorCommand[] = []
    for (const alike of alikeInARow(changes)) {
      // Each begins with what the one before has made.
      document = runCommands(document, next)
      // `next` is run at the start of the following round, so the last run's commands are never
      // applied here needlessly.
      next = await formatAlike({ ...context, document }, alike)
      commands.push(...next)
    }
    return commands
  },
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
  // The compiler can't tell that the handler and the intent share a kind, hence the casts; looking
  // it up by `intent.kind` ensures it.
  const commands = await handle(context, intent as never)
  return "target" in intent ? await withGrownTable(context, intent.target, commands) : commands
}

type Format = IntentOf<"elements.format">["changes"][number]

/** Hundreds of shapes take no longer than a slide that is read twice. */
function alikeInARow(changes: readonly Format[]): readonly (readonly Format[])[] {
  const rows: Format[][] = []
  let latest: string | undefined
  for (const change of changes) {
    const { target, ...format } = change
    // Lines of a diagram may follow two tables.
    const place = change.kind === "table.formatCells" ? target : target.slideId
    // Two bold changes on one slide and then a red one give two rows. Only neighbours are
    // compared, so the order of changes is kept: bold, red, bold stays three rows.
    const look = JSON.stringify([place, format])
    if (look === latest) rows.at(-1)!.push(change)
    else rows.push([change])
    latest = look
  }
  return rows
}

async function formatAlike(
  context: IntentContext,
  changes: readonly Format[]
): Promise<readonly EditorCommand[]> {
  const [first] = changes
  if (first?.kind !== "text.formatElement") {
    // Changes of one row are all worked out on the same document and don't see each other's
    // results.
    return (await Promise.all(changes.map((one) => intentCommands(context, one)))).flat()
  }
  const targets = changes.map(({ target }) => target)
  let commands = await formatTexts(context, targets, first)
  // `formatTexts` is called directly, past `intentCommands`, so tables are grown here, each target
  // building on the commands of the one before.
  for (const target of targets) commands = await withGrownTable(context, target, commands)
  return commands
}
