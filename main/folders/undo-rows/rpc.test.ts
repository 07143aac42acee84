import { Effect, Layer, Queue, Stream } from "effect"
import { RpcTest } from "effect/rpc"
import { mkdirSync, mkdtempSync, realpathSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { App } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { ChangeSetUndoRpcs } from "#shared/desktop/computer-access/rpc.ts"
import { ChangeSetUndoRejected } from "#shared/desktop/computer-access/UndoRow.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { AuthService } from "../../service/account/index.ts"
import { FolderAccess } from "../folder-access/index.ts"
import { CALL, change, fillFolder } from "../folder-undo/fixtures/changedFolder.ts"
import { ChangeSetUndos } from "./ChangeSetUndos.ts"
import { changeSetUndoRpcs } from "./rpc.ts"

/**
 * The two differ in the user alone, so sharing an organization and a workspace must not be enough
 * to see the changes.
 */
const mara = { organizationId: "club", workspaceId: "all", userId: "mara" }
const jonas = { ...mara, userId: "jonas" }

it("shows and takes back changes for the account that made them, and for no other", () => {
  const userData = realpathSync(mkdtempSync(join(tmpdir(), "undo-rpc-")))
  onTestFinished(() => rmSync(userData, { recursive: true, force: true }))
  const root = join(userData, "shared")
  mkdirSync(root)
  fillFolder(root)

  return Effect.gen(function* () {
    const accounts = yield* Queue.unbounded<AccountIdentity>()
    let signOut: Effect.Effect<void> = Effect.void
    const account = Layer.mock(AuthService, {
      accountChanges: Stream.fromQueue(accounts),
      getSessionUnsafe: () => null,
      // Holds on to the effect given last, so that the test can run it as the sign-out.
      forgetWith: (forget) => Effect.sync(() => void (signOut = forget))
    })
    const undos = ChangeSetUndos.layer.pipe(
      Layer.provide([
        account,
        Layer.succeed(FolderAccess, { grants: {} } as FolderAccess["Service"]),
        Layer.succeed(DesktopApp, { paths: { userData } } as App)
      ])
    )

    yield* Effect.gen(function* () {
      const { openUndoFolder } = yield* ChangeSetUndos
      const client = yield* RpcTest.makeClient(ChangeSetUndoRpcs)
      const rows = yield* Queue.unbounded<readonly string[] | null>()
      yield* client["computerAccess.changeSetUndos"]({ chatId: CALL.chatId }).pipe(
        Stream.runForEach((told) =>
          Queue.offer(rows, told && told.map(({ toolCallId, state }) => `${toolCallId} ${state}`))
        ),
        Effect.forkScoped
      )
      // Nothing runs yet. This describes the call, and each `yield*` below sends it anew under the
      // account of that moment.
      const undo = client["computerAccess.undoChangeSet"](CALL)
      const undoFolder = yield* Effect.promise(() => openUndoFolder(mara))
      // The change is filed for mara while nobody is signed in.
      yield* Effect.promise(() => change({ root, undoFolder }))

      expect(yield* Queue.take(rows)).toBeNull()
      const refusal = new ChangeSetUndoRejected({ reason: "not_allowed" })
      // Flipping makes the refusal the result, so an undo that went through would fail the test.
      expect(yield* Effect.flip(undo)).toEqual(refusal)
      yield* Queue.offer(accounts, jonas)
      // Waiting for the empty list makes sure that jonas is the current account before the undo is
      // tried.
      expect(yield* Queue.take(rows)).toEqual([])
      expect(yield* undo).toEqual({ type: "not_undoable", status: null })
      yield* signOut
      // The rows are withdrawn at sign-out, before another account comes.
      expect(yield* Queue.take(rows)).toBeNull()
      yield* Queue.offer(accounts, mara)
      expect(yield* Queue.take(rows)).toEqual(["call undoable"])
      expect(yield* undo).toEqual({ type: "undone", trashedCount: 0 })
      expect(yield* Queue.take(rows)).toEqual(["call undone"])
    }).pipe(Effect.provide(Layer.provideMerge(changeSetUndoRpcs, undos)))
  }).pipe(Effect.scoped, Effect.runPromise)
})
