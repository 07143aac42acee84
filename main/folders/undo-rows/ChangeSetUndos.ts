import { Context, Effect, Layer, Queue, Stream, SubscriptionRef } from "effect"
import { join } from "node:path"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import {
  ChangeSetUndoRejected,
  type UndoResult,
  type UndoRow
} from "#shared/desktop/computer-access/UndoRow.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { accountKey, AuthService } from "../../service/account/index.ts"
import { FolderAccess } from "../folder-access/index.ts"
import { createCallUndos } from "./createCallUndos.ts"
import { createUndoFolders } from "./createUndoFolders.ts"
import { toUndoResult } from "./toUndoResult.ts"

/** What the assistant did to people's folders, and how it is taken back. */
export class ChangeSetUndos extends Context.Service<
  ChangeSetUndos,
  {
    /** The undo folder for new changes. Waits until nothing is half done there, as they would build on it. */
    readonly openUndoFolder: (owner: FolderAccessOwner) => Promise<string>
    /** Null while nobody is signed in, and while nobody can tell. */
    readonly rowsOf: (chatId: string) => Stream.Stream<readonly UndoRow[] | null>
    readonly undoCall: (call: {
      readonly chatId: string
      readonly toolCallId: string
    }) => Effect.Effect<UndoResult, ChangeSetUndoRejected>
    /** The calls of a chat that were undone last. Without them the assistant counts on what they did. */
    readonly readUndoneComputerCallIds: (
      owner: FolderAccessOwner,
      chatId: string
    ) => Promise<readonly string[]>
  }
>()("undo-rows/ChangeSetUndos") {
  static readonly layer = Layer.effect(
    ChangeSetUndos,
    Effect.suspend(() => makeChangeSetUndos)
  )
}

const log = getLogger("LocalFolder")

const makeChangeSetUndos = Effect.gen(function* () {
  const { paths } = yield* DesktopApp
  const { accountChanges, forgetWith } = yield* AuthService
  const { grants } = yield* FolderAccess
  const folders = createUndoFolders({ home: join(paths.userData, "undo"), log })
  const undos = createCallUndos(log)

  /** Whose data the pages show. The service need not be asked, and may be away. */
  const owner = yield* SubscriptionRef.make<FolderAccessOwner | null>(null)
  yield* forgetWith(SubscriptionRef.set(owner, null))
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (account) => SubscriptionRef.set(owner, account))
  )
  yield* Effect.forkScoped(Effect.promise(folders.recover))

  const followChat = (account: FolderAccessOwner, chatId: string) =>
    Stream.callback<readonly UndoRow[] | null>((queue) => {
      const chat = { undoFolder: folders.pathOf(accountKey(account)), chatId }
      const tell = (rows: readonly UndoRow[] | null) => void Queue.offerUnsafe(queue, rows)
      return Effect.acquireRelease(
        Effect.sync(() => undos.followChat(chat, tell)),
        (stop) => Effect.sync(stop)
      )
    })

  return ChangeSetUndos.of({
    openUndoFolder: (account) => folders.open(accountKey(account)),

    rowsOf: (chatId) =>
      Stream.switchMap(SubscriptionRef.changes(owner), (account) =>
        account === null ? Stream.succeed(null) : followChat(account, chatId)
      ),

    undoCall: Effect.fnUntraced(function* (call) {
      const account = yield* SubscriptionRef.get(owner)
      if (account === null) return yield* new ChangeSetUndoRejected({ reason: "not_allowed" })
      const undoFolder = folders.pathOf(accountKey(account))
      return yield* Effect.promise(async () =>
        toUndoResult(await undos.undo({ undoFolder, ...call }), grants.readDisplayHomePath)
      )
    }),

    readUndoneComputerCallIds: (account, chatId) =>
      undos.readUndoneComputerCallIds(folders.pathOf(accountKey(account)), chatId)
  })
})
