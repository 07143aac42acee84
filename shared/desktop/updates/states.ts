import { Schema } from "effect"

export const UpdateErrorKindSchema = Schema.Literals([
  /** No answer from the feed, which may be there again in a minute. */
  "offline",
  "generic",
  /** The feed answered, but something on the way keeps the download from this machine. */
  "download"
])
export type UpdateErrorKind = typeof UpdateErrorKindSchema.Type

const downloading = Schema.Struct({ status: Schema.Literal("downloading"), percent: Schema.Number })

const DialogStatus = Schema.Union([
  Schema.Struct({
    status: Schema.Literals([
      "ready",
      "outdated",
      /** Somebody else brings this install up to date: it cannot do so itself. */
      "managed",
      "no-update",
      "checking",
      "recording"
    ])
  }),
  downloading,
  Schema.Struct({ status: Schema.Literal("failed"), download: Schema.Boolean })
])
export type DialogStatus = typeof DialogStatus.Type

export const MinimumVersionState = Schema.NullOr(
  Schema.Union([
    Schema.Struct({
      /** The service answers newer apps only. */
      reason: Schema.Literal("outdated"),
      currentVersion: Schema.String,
      minimumVersion: Schema.String,
      dialog: DialogStatus
    }),
    Schema.Struct({
      /** An update that the user asked for did not arrive. */
      reason: Schema.Literal("download-failed"),
      dialog: DialogStatus
    })
  ])
)
/** What the app has to say of its version before it goes on; null when there is nothing. */
export type MinimumVersionState = typeof MinimumVersionState.Type

export const UpdateCheckState = Schema.Union([
  Schema.Struct({ status: Schema.Literals(["idle", "checking", "recording", "up-to-date"]) }),
  downloading,
  Schema.Struct({ status: Schema.Literal("ready"), version: Schema.String }),
  Schema.Struct({ status: Schema.Literal("failed"), offline: Schema.Boolean }),
  /** The user installs a new version themselves: whether the page to get it from has opened. */
  Schema.Struct({ status: Schema.Literal("unavailable"), opened: Schema.Boolean })
])
/** What became of the user's own check for updates. */
export type UpdateCheckState = typeof UpdateCheckState.Type
