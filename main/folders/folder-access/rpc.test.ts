import { Effect, Layer, Stream } from "effect"
import { RpcTest } from "effect/rpc"
import { expect, it } from "vitest"
import type { App } from "#desktop-shell"
import { DesktopFolderAccessChannels } from "#shared/desktop/computer-access/folderAccess.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { MainWindow } from "../../desktop/shell/index.ts"
import { ada, aFolder, aHome } from "./fixtures/aHome.ts"
import { FolderAccess } from "./FolderAccess.ts"
import { folderAccessRpcs } from "./rpc.ts"

const chat = { chatId: "chat" }

it("answers pages that are or were on the work surface, and refuses all others", () => {
  const home = aHome("work")
  const folder = { ...aFolder(home.at("work")), displayPath: "~/work" }
  home.store.saveAuthorizedFolders({ key: chat, owner: ada, folders: [folder] })
  // The handlers ask for the address anew at each request, so changing this variable is enough to
  // move the page.
  let url = "https://app.oska.localhost/chat"
  const access = { ...home, ...home.owners, ...home.snapshots }
  const rpcs = folderAccessRpcs({
    pageUrlOf: () => url,
    bridges: {
      openLocalBridge: () => null,
      hasLocalBridgeSessions: () => false,
      assignLocalBridgeSessionsToChat() {},
      setLocalBridgeSessionsFolders() {},
      localBridgeStates: () => Stream.make("connected" as const)
    },
    prompts: { hasWaitingApprovalPrompt: () => false, assignApprovalPromptsToChat() {} },
    undos: { readUndoneComputerCallIds: async () => [] }
  }).pipe(
    Layer.provide([
      Layer.succeed(FolderAccess, access as unknown as FolderAccess["Service"]),
      Layer.succeed(DesktopApp, {} as App),
      Layer.mock(MainWindow, { mainWindowState: {} as never })
    ])
  )

  return Effect.gen(function* () {
    const client = yield* RpcTest.makeClient(DesktopFolderAccessChannels)
    // These two only describe a request. Each yield* below sends it afresh, which is how the same
    // one is first refused and then answered.
    const folders = client["folderAccess.get"]({ chat })
    const state = Stream.runHead(client["folderAccess.bridgeState"]({ chat }))
    expect(yield* Effect.flip(folders)).toMatchObject({ code: "sender_refused" })
    expect(yield* Effect.flip(state)).toMatchObject({ code: "sender_refused" })
    url = "https://app.oska.localhost/work"
    expect(yield* folders).toMatchObject([{ displayPath: "~/work", isAvailable: true }])
    // Back on the surface that was refused at first: the page is answered now because the request
    // from /work has admitted it.
    url = "https://app.oska.localhost/chat"
    expect(yield* state).toMatchObject({ value: "connected" })
    const { folderId } = folder
    // The answer is what the chat has left, here nothing.
    expect(yield* client["folderAccess.remove"]({ chat, folderId })).toEqual([])
  }).pipe(Effect.provide(rpcs), Effect.scoped, Effect.runPromise)
})
