/*
 * Binds the undo calls to ChangeSetUndos: the rows of a chat go out as a subscription, and an undo
 * is passed on to undoCall as it is.
 */
import { Effect } from "effect"
import { ChangeSetUndoRpcs } from "#shared/desktop/computer-access/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { ChangeSetUndos } from "./ChangeSetUndos.ts"

export const changeSetUndoRpcs = ChangeSetUndoRpcs.toLayer(
  Effect.gen(function* () {
    const { rowsOf, undoCall } = yield* ChangeSetUndos
    return ChangeSetUndoRpcs.of({
      "computerAccess.changeSetUndos": ({ chatId }) => Subscription.fromValues(rowsOf(chatId)),
      "computerAccess.undoChangeSet": undoCall
    })
  })
)
