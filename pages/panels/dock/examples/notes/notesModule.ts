import { Effect, Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { defineOskaModule } from "#shared/desktop/modules/index.ts"

/** What the host of the notes answers. */
class NotesRpcs extends RpcGroup.make(
  Rpc.make("notes.text", {
    payload: { noteId: Schema.String },
    success: Schema.String,
    stream: true
  }),
  Rpc.make("notes.write", { payload: { noteId: Schema.String, text: Schema.String } }),
  /** A note that closes without a word in it is forgotten. */
  Rpc.make("notes.close", { payload: { noteId: Schema.String } }),
  Rpc.make("notes.clear")
) {}

/** Notes of a session: a small module with all that a module can have. */
export const notesModule = defineOskaModule({
  id: "notes",
  scopes: ["session", "work"],
  rpc: NotesRpcs,
  panels: {
    notes: {
      title: "panel_title",
      location: "right",
      allowMultiple: true,
      openCommandId: "openNotes"
    }
  },
  commands: {},
  settings: Schema.Struct({
    size: Schema.Literals(["small", "large"])
      .annotate({ title: "size_title" })
      .pipe(Schema.withDecodingDefaultKey(Effect.succeed("small" as const))),
    lines: Schema.Int.check(Schema.isBetween({ minimum: 1, maximum: 40 }))
      .annotate({ title: "lines_title", description: "lines_description" })
      .pipe(Schema.withDecodingDefaultKey(Effect.succeed(12)))
  }).annotate({ title: "settings_title" }),
  settingActions: {
    clear: {
      title: "clear",
      description: "clear_description",
      confirmationTitle: "clear_confirm_title",
      confirmationDescription: "clear_confirm_message",
      successMessage: "clear_success",
      failureMessage: "clear_failed",
      destructive: true
    }
  }
})
