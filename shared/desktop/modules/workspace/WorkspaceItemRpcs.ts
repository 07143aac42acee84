import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { editorIds } from "../../links/index.ts"
import { FilesError } from "./FilesError.ts"

/**
 * Names the folder that a module shows. A request with the key of another one is refused, so that nothing
 * meant for one folder ever happens in the next.
 */
export const workspace = { workspaceKey: Schema.String }

/** A file or folder below it, with "/" between the names. */
export const workspaceItem = { ...workspace, path: Schema.String }

export const Editor = Schema.Literals(editorIds)

const OpenOutcome = Schema.Literals(["opened", "no_application", "failed"])

/** What the menus of files and of changes do with an item. Modules that show items merge this group. */
export class WorkspaceItemRpcs extends RpcGroup.make(
  /** Null when there is no such item. Among changes, deleted files keep their path. */
  Rpc.make("WorkspaceItemPath", {
    payload: workspaceItem,
    success: Schema.NullOr(Schema.Struct({ url: Schema.URLFromString, path: Schema.String })),
    error: FilesError
  }),
  Rpc.make("InstalledEditors", { success: Schema.Array(Editor) }),
  Rpc.make("OpenWorkspaceItemInEditor", {
    payload: { ...workspaceItem, editor: Editor },
    success: OpenOutcome,
    error: FilesError
  }),
  /** With the program that the system has for it. */
  Rpc.make("OpenWorkspaceItem", {
    payload: workspaceItem,
    success: OpenOutcome,
    error: FilesError
  }),
  /** Shows it in the system's file manager. */
  Rpc.make("RevealWorkspaceItem", { payload: workspaceItem, error: FilesError })
) {}
