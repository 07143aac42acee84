/*
 * Tests the whole way from a page's script over the bridge to a handler, with the bundled scripts
 * in a page of the test shell. Both tests share one shell, one page and one main runtime, so each
 * loads the page anew before it starts.
 */
import { ManagedRuntime } from "effect"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import { bundleScript } from "#scripts/scriptText.ts"
import { IpcPortMessages } from "#shared/desktop/rpc/index.ts"
import {
  appOrigin,
  asPage,
  startTestShell
} from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { AppWindow } from "../../../desktop-shell/interface/AppWindow.ts"
import { ChannelPort } from "../../../desktop-shell/wire/ChannelPort.ts"
import { echoServices } from "./fixtures/echoServices.ts"

const shell = startTestShell()
/**
 * Makes real pairs of ports; the mock is there to count them.
 */
const createPorts = vi.fn(() => ChannelPort.pair())
const main = ManagedRuntime.make(echoServices({ channels: shell.channels, createPorts }, appOrigin))
let page: AppWindow["page"]

beforeAll(async () => {
  // Building the runtime's context starts the services, so they listen before the page can ask for
  // a port.
  const [bridge, script] = await Promise.all([
    bundleScript("bridge/findBar.ts"),
    bundleScript("main/base/rpc/fixtures/echoPage.ts"),
    main.context()
  ])
  // The script is given a `process` with an empty `env` first, since a web page has none.
  shell.session.serve(appOrigin, ({ url }) =>
    url.endsWith(".js")
      ? new Response(`var process = { env: {} }; ${script.code}`)
      : asPage(`<script src="/page.js"></script>`)
  )
  ;({ page } = shell.openWindow({ bridgeScript: bridge.code }))
})
afterAll(async () => {
  await main.dispose()
  await shell.close()
})

/**
 * The text is put into the source as it is, so it must not contain quotes or backslashes.
 */
const say = (text: string) => page.evaluate(`script.ipc.command("echo.say", { text: "${text}" })`)

it("speaks to a handler, and again after a reload in the middle of a command", async () => {
  await page.load(`${appOrigin}/`)
  expect(await say("one")).toEqual({ ok: true, value: "one" })
  // `void` drops the promise, so that `evaluate` doesn't wait for the answer and the reload can
  // overtake it.
  await page.evaluate(`void script.ipc.command("echo.say", { text: "lost" })`)
  await page.reload()
  expect(await say("two")).toEqual({ ok: true, value: "two" })
})

it("gives no port to the frames of a page, of whatever origin", async () => {
  await page.load(`${appOrigin}/`)
  // Forgets the ports made so far. The page asks for its port with its first command, so that one
  // is still counted below.
  createPorts.mockClear()
  const ask = `<script>parent.postMessage("${IpcPortMessages.REQUEST}", "*")</script>`
  // A `srcdoc` frame has the origin of its parent, a `data:` frame an opaque one. Both send their
  // request while loading, before `onload` resolves.
  await page.evaluate(`Promise.all(["srcdoc", "src"].map((attribute) => new Promise((resolve) => {
    const frame = document.createElement("iframe")
    frame[attribute] = (attribute === "src" ? "data:text/html," : "") + ${JSON.stringify(ask)}
    frame.onload = resolve
    document.body.append(frame)
  })))`)
  expect(await say("one")).toEqual({ ok: true, value: "one" })
  expect(createPorts).toHaveBeenCalledOnce()
})
