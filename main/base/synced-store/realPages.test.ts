/*
 * Loads three windows in a test shell against one main process and checks which of them share the
 * stored values. Two of them pass the sender check, as main view and as dictation overlay. The
 * third loads the same address as the main view but is a different page, so the check turns it
 * away. Each startMain builds new stores over the one fake file, so what a second start knows has
 * come through that file. Windows and file are shared by both tests.
 */
import { afterAll, beforeAll, expect, it } from "vitest"
import { bundleMainView } from "../../../bridge/fixtures/bundleMainView.ts"
import { soon } from "../../../desktop-shell/fixtures/soon.ts"
import { appOrigin, startTestShell } from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { AppWindow } from "../../../desktop-shell/interface/AppWindow.ts"
import { checkSenders, limitChannels } from "../rpc/index.ts"
import { fakeFile } from "./fixtures/fakeFile.ts"
import { LocalSyncedStores } from "./LocalSyncedStores.ts"
import { setupLocalSyncedStoreIPC } from "./setupLocalSyncedStoreIPC.ts"

const file = fakeFile()
const shell = startTestShell()
let [mainView, overlay, otherWindow]: AppWindow["page"][] = []

beforeAll(async () => {
  const bridgeScript = await bundleMainView()
  ;[mainView, overlay, otherWindow] = [1, 2, 3].map(() => shell.openWindow({ bridgeScript }).page)
})
afterAll(shell.close)

/** A main process that knows only what the one before it has written. Gives what ends it. */
async function startMain(): Promise<() => void> {
  const { isAuthorizedDesktopIpcSender } = checkSenders({
    isMainView: (page) => page === mainView,
    isDesktopAppDocument: (url) => url.startsWith(appOrigin),
    isDictationOverlayContents: (id) => id === overlay?.id,
    dictationURL: `${appOrigin}/dictation.html`
  })
  const channels = limitChannels(shell.channels, (event) =>
    isAuthorizedDesktopIpcSender(event, ["main_view", "dictation_overlay"])
  )
  const stores = new LocalSyncedStores(file)
  const end = setupLocalSyncedStoreIPC(channels, stores)
  // The pages load last, when the handlers are there to answer them; a second start loads them
  // anew against its own stores.
  await Promise.all([
    mainView?.load(`${appOrigin}/`),
    overlay?.load(`${appOrigin}/dictation.html`),
    otherWindow?.load(`${appOrigin}/`)
  ])
  return end
}

const colour = `desktopAPI.ready.then(() => desktopAPI.storage.getItem("colour").scopes)`
const setColour = (value: string) => `desktopAPI.storage.setItem("colour", "app", "${value}")`

it("shows a change in all windows, and again after a restart", async () => {
  const end = await startMain()
  await mainView?.evaluate(setColour("green"))
  await soon(() => overlay?.evaluate(colour)).toEqual({ app: "green" })
  await overlay?.evaluate(setColour("blue"))
  await soon(() => mainView?.evaluate(colour)).toEqual({ app: "blue" })
  // Ending writes what is still pending, so "blue" is in the file before the next stores are built
  // from it.
  end()
  const endAgain = await startMain()
  expect(await mainView?.evaluate(colour)).toEqual({ app: "blue" })
  expect(await overlay?.evaluate(colour)).toEqual({ app: "blue" })
  endAgain()
})

it("gives nothing to other windows, and takes nothing from them", async () => {
  const end = await startMain()
  await mainView?.evaluate(setColour("green"))
  expect(await otherWindow?.evaluate(colour)).toEqual({})
  await otherWindow?.evaluate(setColour("red"))
  await soon(() => otherWindow?.evaluate(colour)).toEqual({})
  // Still "green": the "red" of the other window has not reached the stores.
  expect(await mainView?.evaluate(colour)).toEqual({ app: "green" })
  end()
})
