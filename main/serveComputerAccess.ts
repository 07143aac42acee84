import { Effect, Layer } from "effect"
import type { PageAddresses } from "./base/rpc/index.ts"
import { approvalPromptRpcs, ApprovalPrompts } from "./folders/approvals/index.ts"
import { FolderAccess, folderAccessRpcs } from "./folders/folder-access/index.ts"
import { LocalBridges, type LocalBridgesOptions } from "./folders/local-bridge/index.ts"
import { changeSetUndoRpcs, ChangeSetUndos } from "./folders/undo-rows/index.ts"

/** Answers pages what the assistant does to files of this machine. */
export const computerAccessRpcs = (pages: PageAddresses) =>
  Layer.mergeAll(
    approvalPromptRpcs,
    changeSetUndoRpcs,
    Layer.unwrap(
      Effect.gen(function* () {
        return folderAccessRpcs({
          pageUrlOf: pages.urlOf,
          bridges: yield* LocalBridges,
          prompts: yield* ApprovalPrompts,
          undos: yield* ChangeSetUndos
        })
      })
    )
  )

/** The folders that people share with chats, what is asked and undone there, and the way of a workspace to them. */
export const computerAccess = (options: LocalBridgesOptions) =>
  LocalBridges.layer(options).pipe(
    Layer.provideMerge(Layer.merge(ApprovalPrompts.layer, ChangeSetUndos.layer)),
    Layer.provideMerge(FolderAccess.layer)
  )
