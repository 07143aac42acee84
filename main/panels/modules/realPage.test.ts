/*
 * Drives a counting module from a page in a test shell, over the connect channel and the ports
 * that the served layers hand out. The shell, the runtime and the page are shared by the tests, so
 * what one test counts is still there for the next. The layers have to be built before the page
 * loads, and the last test talks to the page's main frame directly, without a module.
 */
import { Effect, Layer, ManagedRuntime } from "effect"
import { RpcGroup } from "effect/rpc"
import { afterAll, beforeAll, expect, it } from "vitest"
import { bundleScript } from "#scripts/scriptText.ts"
import { OskaModuleChannels } from "#shared/desktop/modules/index.ts"
import { bundleMainView } from "../../../bridge/fixtures/bundleMainView.ts"
import {
  appOrigin,
  asPage,
  startTestShell
} from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { AppWindow } from "../../../desktop-shell/interface/AppWindow.ts"
import { ChannelPort } from "../../../desktop-shell/wire/ChannelPort.ts"
import { IpcPorts, serveRpcs } from "../../base/rpc/index.ts"
import { countingModule } from "./fixtures/countingModule.ts"
import { moduleHostsOf } from "./fixtures/moduleHostsOf.ts"
import { defineOskaModuleHost } from "./OskaModuleHost.ts"
import { serveOskaModules } from "./serveOskaModules.ts"

const shell = startTestShell()
const countingHost = defineOskaModuleHost({
  module: countingModule,
  start: ({ session }) =>
    Effect.sync(() => {
      // The count lives in the closure of one start, so a second start for the same session would
      // begin again at 1. That is how the tests can tell a kept host from a new one.
      let count = 0
      return {
        rpc: countingModule.rpc.toLayer({
          "count.next": () => Effect.sync(() => `${session.hostId} ${++count}`)
        })
      }
    })
})
const served = {
  app: { channels: shell.channels, createPorts: () => ChannelPort.pair() },
  origins: [appOrigin]
}
/** Modules are served beside what the app itself tells its pages. */
const appRpcs = serveRpcs(RpcGroup.make()).pipe(Layer.provide(IpcPorts.layer(served)))
const main = ManagedRuntime.make(
  serveOskaModules(served).pipe(
    Layer.provide(moduleHostsOf({ hosts: [countingHost] })),
    Layer.provideMerge(appRpcs)
  )
)
let page: AppWindow["page"]

beforeAll(async () => {
  // Asking for the context builds the layers, and with them the handler for the connect channel,
  // before a page can ask. Its result is not needed, so only the two scripts are taken.
  const [bridgeScript, script] = await Promise.all([
    bundleMainView(),
    bundleScript("main/panels/modules/fixtures/countingPage.ts"),
    main.context()
  ])
  shell.session.serve(appOrigin, ({ url }) =>
    url.endsWith(".js")
      ? new Response(`var process = { env: {} }; ${script.code}`)
      : asPage(`<script src="/page.js"></script>`)
  )
  ;({ page } = shell.openWindow({ bridgeScript }))
  await page.load(`${appOrigin}/`)
})
afterAll(async () => {
  // The runtime goes first, so that the channel handler and the modules are released while the
  // shell is still open.
  await main.dispose()
  await shell.close()
})

it("keeps one host for each session, also when the page reloads", async () => {
  const count = (session: string) => page.evaluate(`script.count("${session}")`)
  expect(await count("a")).toEqual({ ok: true, value: "a 1" })
  expect(await count("b")).toEqual({ ok: true, value: "b 1" })
  // The page starts afresh, but the host of session a keeps running, so its count goes from 1 to 2
  // and not back to 1.
  await page.reload()
  expect(await count("a")).toEqual({ ok: true, value: "a 2" })
})

it("refuses a scope that the module does not run in", async () => {
  const asked = page.evaluate(`script.connect("counting").catch((error) => error.message)`)
  expect(await asked).toContain("There is no module counting here")
})

it("brings tab requests to the page, and the answer back", async () => {
  const [own, theirs] = ChannelPort.pair()
  const answer = new Promise((resolve) => own.on("message", ({ data }) => resolve(data)))
  // The port starts after its listener is attached and before the request is posted, so the answer
  // cannot arrive unheard.
  own.start()
  const request = { channel: "list", input: { codeSessionId: "a" } }
  page.mainFrame!.post(OskaModuleChannels.TAB_REQUEST, request, [theirs])
  expect(await answer).toEqual({ status: "unavailable" })
})
