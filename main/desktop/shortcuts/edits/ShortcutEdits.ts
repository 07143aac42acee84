/*
 * Turns a wish to change shortcuts into a new preference map, checks it and hands it to the keymap
 * to be stored. Single edits and reassignments share one path: read the current preferences,
 * compute the next ones, look for a reason to refuse, then save or fail with that reason. A reset
 * of everything skips the check. Results are also sent to analytics from a forked fiber, so the
 * caller neither waits for the sending nor sees it fail.
 */
import { Context, Effect, Layer, SubscriptionRef, type Scope } from "effect"
import { ShortcutEditRejected } from "#shared/desktop/keybindings/index.ts"
import { trackUnsafe } from "../../../base/telemetry/index.ts"
import { hostCommands } from "../keymap/desktopCommands.ts"
import { DesktopKeymap, type StoredPreferences } from "../keymap/DesktopKeymap.ts"
import {
  applyShortcutEdit,
  applyShortcutReassignment,
  type CommandEdit,
  type ShortcutReassignment
} from "./applyShortcutEdit.ts"
import { editReport, type EditReport } from "./editReport.ts"
import { findRejection } from "./findRejection.ts"
import {
  SHORTCUT_EDIT_EVENT,
  shortcutEditProperties,
  type EditOutcome
} from "./shortcutEditProperties.ts"

type Saving = Effect.Effect<void, ShortcutEditRejected>

/** Changes the user's shortcuts, or says why it cannot be. */
export class ShortcutEdits extends Context.Service<
  ShortcutEdits,
  {
    readonly edit: (edit: CommandEdit) => Saving
    readonly reassign: (reassignment: ShortcutReassignment) => Saving
    readonly resetAll: Saving
  }
>()("shortcuts/ShortcutEdits") {
  static readonly layer = Layer.effect(
    ShortcutEdits,
    Effect.gen(function* () {
      const keymap = yield* DesktopKeymap
      // The fibers that send events live in the layer's scope, so they outlast the edit that
      // started them and end when the layer closes.
      const reported = reportEdits(yield* Effect.scope)

      const save = (next: StoredPreferences): Saving =>
        Effect.flatMap(keymap.save(next), (isSaved) =>
          isSaved ? Effect.void : new ShortcutEditRejected({ reason: "notSaved" })
        )
      const change = (
        edit: CommandEdit,
        apply: (previous: StoredPreferences) => StoredPreferences
      ): Saving =>
        Effect.suspend(() => {
          // Read inside the suspend, so each run starts from the preferences of that moment and
          // not from those at the time the effect was made.
          const previous = SubscriptionRef.getUnsafe(keymap.preferences)
          const next = apply(previous)
          // A command that the host does not know is refused before any other check. Its report is
          // undefined as well, so no event is sent for it.
          const reason = hostCommands.commands.has(edit.commandId)
            ? findRejection({ previous, next }, edit, hostCommands)
            : "notSaved"
          const saving = reason ? new ShortcutEditRejected({ reason }) : save(next)
          return reported(editReport({ previous, next }, edit, hostCommands), saving)
        })

      return ShortcutEdits.of({
        edit: (edit) => change(edit, (previous) => applyShortcutEdit(previous, edit, hostCommands)),
        reassign: (reassignment) => {
          const { commandId, bindings } = reassignment
          // The check and the report see a plain "set" for the command that takes the keys. What
          // the other command loses shows only in the next preferences.
          return change({ commandId, edit: { type: "set", bindings } }, (previous) =>
            applyShortcutReassignment(previous, reassignment, hostCommands)
          )
        },
        resetAll: Effect.suspend(() => {
          const previous = SubscriptionRef.getUnsafe(keymap.preferences)
          // Counts the commands that had a stored preference, not all commands. Saving an empty
          // map then puts them back to their defaults.
          const commandCount = Object.keys(previous).length
          return reported({ action: "reset_all", commandCount }, save({}))
        })
      })
    })
  )
}

/** Reports how an edit ended, and leaves its outcome as it is. */
const reportEdits =
  (scope: Scope.Scope) =>
  (report: EditReport | undefined, saving: Saving): Saving => {
    if (!report) return saving
    const send = (outcome: EditOutcome) =>
      Effect.try(() =>
        trackUnsafe(SHORTCUT_EDIT_EVENT, shortcutEditProperties(report, outcome))
      ).pipe(
        Effect.catch((error) => Effect.logWarning("Shortcut edit event not delivered", { error })),
        Effect.forkIn(scope)
      )
    return saving.pipe(
      Effect.tap(() => send({})),
      Effect.tapError(({ reason }) => send({ reason }))
    )
  }
