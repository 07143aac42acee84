/*
 * Declares the files module for sessions by handing its RPCs, two panels, link commands and one
 * setting to `defineOskaModule`. The panel inputs are Effect schemas, and the exported types are
 * derived from them, so a changed field alters both what decodes and what compiles.
 */
import { Effect, Schema } from "effect"
import { defineOskaModule } from "../OskaModule.ts"
import { Editor } from "../workspace/WorkspaceItemRpcs.ts"
import { FILE_LINK_TARGETS, FileLinkTarget } from "./fileLinkTargets.ts"
import { FilesRpcs } from "./FilesRpcs.ts"
import { ScrollPosition } from "./FilesViewState.ts"

/** What a tab of the panel shows: a file beside the tree, or the tree alone. */
export const FilePanelInput = Schema.Struct({
  file: Schema.NullOr(
    Schema.Struct({
      workspaceKey: Schema.String,
      path: Schema.String,
      scroll: Schema.optionalKey(ScrollPosition),
      /** How the user looked at it last. */
      view: Schema.optionalKey(Schema.Literals(["rendered", "source"]))
    })
  )
})
/**
 * With `optionalKey`, `scroll` and `view` may be left out, but not given as undefined. `file`
 * itself must be present, as null for the tree alone.
 */
export type FilePanelInput = typeof FilePanelInput.Type

/** A file that came with a message. */
export const AttachmentPanelInputSchema = Schema.Struct({
  attachment: Schema.Struct({ url: Schema.URLFromString, name: Schema.String })
})
/**
 * This is the decoded side, so `url` is a `URL` object here and a string in the encoded input.
 */
export type Attachment = (typeof AttachmentPanelInputSchema.Type)["attachment"]

/**
 * Spread into the input of each command below, so a field added here becomes part of all four.
 */
const fileLink = { url: Schema.URLFromString }

/**
 * The panel `files` shares the module's id, so `modulePanelKind` gives it the kind "files", while
 * `attachment` becomes "files/attachment". Settings without `openLinksIn`, such as the store's
 * default `{}`, decode to "files_panel".
 */
export const filesModule = defineOskaModule({
  id: "files",
  scopes: ["session"],
  rpc: FilesRpcs,
  panels: {
    files: {
      title: "panel_title",
      location: "right",
      allowMultiple: true,
      openCommandId: "openFiles",
      input: FilePanelInput
    },
    attachment: {
      title: "attachment_title",
      location: "right",
      allowMultiple: true,
      opensWithFeaturesOnly: true,
      input: AttachmentPanelInputSchema
    }
  },
  /** What can be done with a link to a file. */
  commands: {
    open: {
      title: "command_open_title",
      description: "command_open_description",
      input: Schema.Struct(fileLink)
    },
    open_with_default_app: {
      title: "command_open_with_default_app_title",
      description: "command_open_with_default_app_description",
      input: Schema.Struct(fileLink)
    },
    open_in_editor: {
      title: "command_open_in_editor_title",
      description: "command_open_in_editor_description",
      input: Schema.Struct({ ...fileLink, editor: Editor })
    },
    reveal: {
      title: "command_reveal_title",
      description: "command_reveal_description",
      input: Schema.Struct(fileLink)
    }
  },
  settings: Schema.Struct({
    openLinksIn: FileLinkTarget.annotate({ title: "open_links_in_title" }).pipe(
      Schema.withDecodingDefaultKey(Effect.succeed(FILE_LINK_TARGETS.filesPanel))
    )
  }).annotate({ title: "settings_title" })
})
