/*
 * Collects what the app knows about itself and has a utility process write it into an archive.
 * Other parts of the app register callbacks through include, and an export asks these, the page
 * and the environment at the same time. Missing answers become warnings, so that one silent part
 * does not cost the whole archive. The isExporting flag keeps a second export from starting and
 * drives both the menu entry and the stream that tells menus to rebuild.
 */
import {
  Context,
  Effect,
  FiberSet,
  Layer,
  Queue,
  type Scope,
  type Stream,
  SubscriptionRef
} from "effect"
import { rm } from "node:fs/promises"
import type { MenuEntry } from "#desktop-shell"
import type { JsonValue } from "#shared/helpers/redaction/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { translate } from "../../base/texts/index.ts"
import { Downloads } from "../../desktop/downloads/index.ts"
import { MainWindow } from "../../desktop/shell/index.ts"
import { runUtilityProcessJob } from "../jobs/index.ts"
import { describeEnvironment } from "./describeEnvironment.ts"
import describeInterface from "./in-page/describeInterface.ts?script"
import type { DiagnosticExportJob } from "./worker/DiagnosticExportJob.ts"

/** What one room of the app has for the archive. */
export type DiagnosticPart = Partial<
  Pick<DiagnosticExportJob, "appServerLogFile" | "session" | "warnings">
>

/** Whoever hangs is worth an archive without what they would say. */
const ANSWER_LIMIT_MS = 2000

const logger = getLogger("diagnostics")

/** Puts all that helps to find a fault into one archive, which the user can look at and give away. */
export class Diagnostics extends Context.Service<
  Diagnostics,
  {
    /** Asks for this part at each export, as long as the scope is open. */
    readonly include: (
      part: () => Promise<DiagnosticPart>
    ) => Effect.Effect<void, never, Scope.Scope>
    /** The entry of menus that exports the archive, as it is at the moment. */
    readonly zipLogsItem: () => MenuEntry
    /** The entry is another one after each change. */
    readonly isExporting: Stream.Stream<boolean>
  }
>()("diagnostics/Diagnostics") {
  static readonly layer = Layer.effect(
    Diagnostics,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const { page } = (yield* MainWindow).mainWindowState.window
      const downloads = yield* Downloads
      // Lets promise code, such as a click or the download, run effects. Their fibers belong to
      // the layer's scope and are interrupted when it closes.
      const run = yield* FiberSet.makeRuntimePromise()
      const isExporting = yield* SubscriptionRef.make(false)
      const parts = new Set<() => Promise<DiagnosticPart>>()

      // Each part has its own limit of 2 seconds, and a failure or a timeout turns into a result
      // with a warning. The results keep the order of registration.
      const askParts = Effect.forEach(
        parts,
        (part) =>
          Effect.tryPromise(part).pipe(
            Effect.timeout(ANSWER_LIMIT_MS),
            Effect.catch((error): Effect.Effect<DiagnosticPart> => {
              logger.warn("A part of the diagnostics is missing", { error })
              return Effect.succeed({ warnings: ["A part of the app did not answer"] })
            })
          ),
        { concurrency: "unbounded" }
      )
      // The script's text defines a function named script. The wrapper calls it and keeps its
      // names out of the page's globals.
      const askInterface = Effect.tryPromise(() =>
        page.evaluate(`(() => {\n${describeInterface}\nreturn script()\n})()`, {
          timeoutMs: ANSWER_LIMIT_MS
        })
      ).pipe(
        Effect.map((ui) => ({ ui: ui as JsonValue, warnings: [] })),
        Effect.catch((error) => {
          logger.warn("The interface did not describe itself", { error })
          return Effect.succeed({ ui: null, warnings: ["The interface did not answer"] })
        })
      )

      const writeArchive = Effect.fnUntraced(function* (archive: string) {
        // Lies next to the archive: "logs.zip" gets "logs.zip-parts".
        const stagingFolder = `${archive}-parts`
        // All three run side by side, so their time limits overlap and don't add up.
        const [environment, { ui, warnings }, given] = yield* Effect.all(
          [
            Effect.promise(() => describeEnvironment(app)),
            askInterface,
            Effect.suspend(() => askParts)
          ],
          { concurrency: "unbounded" }
        )
        // The nulls are defaults that a part may replace, and of two parts with the same field the
        // later one wins. Fields below the spread can't be replaced by a part. Warnings would
        // overwrite each other in the spread, so they are gathered again from all parts.
        const job: DiagnosticExportJob = {
          appServerLogFile: null,
          session: null,
          ...Object.assign({}, ...given),
          logsFolder: app.paths.logs,
          environment,
          ui,
          warnings: [...warnings, ...given.flatMap((part) => part.warnings ?? [])],
          stagingFolder,
          archive
        }
        // There is nothing to acquire. This only registers the removal before the job starts, so
        // that the folder goes after a success, a failure or an interruption alike.
        yield* Effect.acquireRelease(Effect.void, () =>
          Effect.promise(() => rm(stagingFolder, { recursive: true, force: true }))
        )
        const answers = yield* runUtilityProcessJob({
          entry: "diagnostics",
          serviceName: "Oska Diagnostics",
          input: job
        })
        // Waits for the job's first message. Without it the scope would close at once and remove
        // the folder under the working job.
        yield* Queue.take(answers)
      }, Effect.scoped)

      const exportArchive = async (): Promise<void> => {
        // A menu may still show an entry that was made before the export began, so the disabled
        // state alone is not enough.
        if (SubscriptionRef.getUnsafe(isExporting)) return
        await run(SubscriptionRef.set(isExporting, true))
        // This is the day in UTC: at 23:30 five hours behind UTC the name already carries
        // tomorrow's date.
        const day = new Date().toISOString().slice(0, 10)
        const path = await downloads.save({
          suggestedName: `${app.name.toLowerCase()}-diagnostics-${day}.zip`,
          saveTo: (archive) => run(Effect.provideService(writeArchive(archive), DesktopApp, app))
        })
        await run(SubscriptionRef.set(isExporting, false))
        // Without a path there is no file to show.
        if (path) await app.files.reveal(path)
      }

      return {
        include: (part) =>
          Effect.asVoid(
            Effect.acquireRelease(
              Effect.sync(() => parts.add(part)),
              () => Effect.sync(() => parts.delete(part))
            )
          ),
        isExporting: SubscriptionRef.changes(isExporting),
        // The entry is a snapshot: its label and state don't change later, so menus must ask again
        // when isExporting emits.
        zipLogsItem: () => {
          const isBusy = SubscriptionRef.getUnsafe(isExporting)
          return {
            type: "action",
            label: translate(
              isBusy ? "menu.help.exportingDiagnostics" : "menu.help.exportDiagnostics"
            ),
            isEnabled: !isBusy,
            onClick: () =>
              void exportArchive().catch((error: unknown) =>
                logger.warn("The diagnostics were not shown", { error })
              )
          }
        }
      }
    })
  )
}
