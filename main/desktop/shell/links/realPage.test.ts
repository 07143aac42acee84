/*
 * Follows one click from a page in a test shell through the bridge, the RPC ports and the link
 * services to the start of a program. The page and the wire come from the shell's fixtures, while
 * programs and the list of opened links are faked, so no mail program starts. The setup bundles
 * the scripts, serves the page and builds the services before the test runs.
 */
import { Layer, ManagedRuntime } from "effect"
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { bundleScript } from "#scripts/scriptText.ts"
import { NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import { soon } from "../../../../desktop-shell/fixtures/soon.ts"
import {
  appOrigin,
  asPage,
  startTestShell
} from "../../../../desktop-shell/fixtures/startTestShell.ts"
import { ChannelPort } from "../../../../desktop-shell/wire/ChannelPort.ts"
import { IpcPorts, serveRpcs } from "../../../base/rpc/index.ts"
import { SettingsStore } from "../../../base/settings/index.ts"
import { LocalSyncedStores } from "../../../base/synced-store/index.ts"
import { fakeDesktop } from "../fixtures/fakeDesktop.ts"
import { navigationRpcs } from "../navigation/rpc.ts"
import { shellServices } from "../shellServices.ts"

const shell = startTestShell()
const folder = mkdtempSync(join(tmpdir(), "link-page-"))
const { app, opened, programs } = fakeDesktop()
/**
 * Does nothing until the runtime exists, so that the cleanup also works when the setup fails
 * before that.
 */
let dispose = async (): Promise<void> => {}
let page: ReturnType<typeof shell.openWindow>["page"]

beforeAll(async () => {
  const [bridge, script] = await Promise.all([
    bundleScript("bridge/findBar.ts"),
    bundleScript("main/desktop/shell/links/fixtures/linkPage.ts")
  ])
  // Answers each request of the page: addresses ending in .js get the bundled script, with a
  // process object put ahead of it, and all others get the document.
  shell.session.serve(appOrigin, ({ url }) =>
    url.endsWith(".js")
      ? new Response(`var process = { env: {} }; ${script.code}`)
      : asPage(`<a href="mailto:a@b.test">Write</a> <button>Open</button>
          <script defer src="/page.js"></script>`)
  )
  const window = shell.openWindow({ bridgeScript: bridge.code })
  page = window.page
  const settings = new SettingsStore(join(folder, "settings.json"))
  // Each port that the services create is a pair of channel ends, joined over the shell's own
  // channels.
  const ports = { channels: shell.channels, createPorts: () => ChannelPort.pair() }
  const main = ManagedRuntime.make(
    serveRpcs(NavigationRpcs).pipe(
      Layer.provide([navigationRpcs, IpcPorts.layer({ app: ports, origins: [appOrigin] })]),
      Layer.provide(
        shellServices({
          app,
          settings,
          window,
          syncedStores: new LocalSyncedStores(settings),
          hasAuthSession: () => true,
          handleAuthCallback: () => {}
        })
      )
    )
  )
  // Builds the layers now, so that the handlers are in place before the test loads the page.
  await main.context()
  dispose = () => main.dispose()
})
afterAll(async () => {
  // The services end before the shell whose window and channels they use. The folder goes last,
  // since it holds their settings file.
  await dispose()
  await shell.close()
  rmSync(folder, { recursive: true, force: true })
})

it("asks in the page before a click on a link starts another program", async () => {
  programs.set("mailto", "Mail")
  await page.load(`${appOrigin}/`)
  const question = () => page.evaluate("document.body.dataset.question")
  // An attribute that is not set reads as undefined, so this waits until the page has written it.
  // Only then is the link clicked.
  await soon(question).toBe("")
  await page.evaluate("document.querySelector('a').click()")
  await soon(question).toBe("Mail")
  // The question is on the page, and up to the answer no program may have been started.
  expect(opened).toEqual([])
  // The button gives the page's answer to the question, and only this lets the link through.
  await page.evaluate("document.querySelector('button').click()")
  await soon(() => opened).toEqual(["mailto:a@b.test"])
  await soon(question).toBe("")
  // The click must not have moved the page itself.
  expect(page.getURL()).toBe(`${appOrigin}/`)
})
