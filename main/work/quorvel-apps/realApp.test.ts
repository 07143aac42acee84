/*
 * Takes a page with a WebMCP tool through the whole path: the freshly bundled bridge script is put
 * into a session, the page is served below the views domain, and what it sends comes back over two
 * channels to an AppView. The channels are connected before the page loads, so that its first list
 * of tools is not missed. After that the test runs the tool, has it fail, and zooms.
 */
import { readFileSync } from "node:fs"
import { join } from "node:path"
import { afterAll, expect, it } from "vitest"
import { bundleScript } from "#scripts/scriptText.ts"
import { WebMcpChannels } from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { soon } from "../../../desktop-shell/fixtures/soon.ts"
import {
  appOrigin,
  asPage,
  startTestShell
} from "../../../desktop-shell/fixtures/startTestShell.ts"
import { PrivateHosts } from "../../../desktop-shell/session/PrivateHosts.ts"
import { ShellView } from "../../../desktop-shell/views/ShellView.ts"
import { ViewProfiles } from "../../../desktop-shell/views/ViewProfiles.ts"
import { AppView } from "./AppView.ts"
import { registerAppViewWebMcpPreload } from "./registerAppViewWebMcpPreload.ts"

const shell = startTestShell()
const profiles = new ViewProfiles({
  folder: join(shell.session.settings.folder, "views"),
  domain: shell.addresses.domain,
  privateHosts: new PrivateHosts(),
  appearance: shell.desktop.appearance,
  highestScale: () => 1
})
afterAll(async () => {
  // The profiles go first, since they were made from the shell's folder, domain and appearance.
  await profiles.close()
  await shell.close()
})

const tideTable = readFileSync(
  join(import.meta.dirname, "../../../stand-ins/cloud/web-apps/tide-table.html"),
  "utf8"
)

it("finds the tools of an app, runs them, and tells how they fail", async () => {
  const { code } = await bundleScript("bridge/quorvelAppWebMcp.ts")
  const url = new URL(`https://tides.views.${shell.addresses.domain}/`)
  const session = profiles.get("apps")
  session.serve(url.origin, () => asPage(tideTable))
  // Handing in the bundled code keeps the test from needing a built file in the bridge folder.
  registerAppViewWebMcpPreload(session, () => code)
  const window = shell.openWindow()
  await window.page.load(appOrigin)
  const clipboard = { read: async () => ({}), write: async () => {} }
  const view = new ShellView(session, window, { menus: shell.desktop.menus, clipboard })
  const app = new AppView(view, {
    url,
    identityOrigins: new Set(),
    leave: () => {},
    tell: () => {}
  })
  session.channels.on(WebMcpChannels.TOOLS, (event, tools) => app.hearTools(event, tools))
  session.channels.on(WebMcpChannels.RESULT, (event, result) => app.hearResult(event, result))
  await view.page.load(url.href)

  // The list comes as a message some time after the load, so it is waited for.
  await soon(() => app.tools.map(({ name }) => name)).toEqual(["tides"])
  expect(app.tools[0]).toMatchObject({ inputSchema: { required: ["harbour"] } })
  const output = await app.execute("tides", { harbour: "Westhaven" })
  expect(JSON.parse(output)).toContainEqual({ water: "high", time: "02:40", metres: 4.2 })
  expect(await view.page.evaluate("harbour.value")).toBe("Westhaven")
  await expect(app.execute("tides", { harbour: "Atlantis" })).rejects.toThrow(/Error$/)

  app.zoomBy(2)
  const zoom = () => view.page.evaluate("getComputedStyle(document.documentElement).zoom")
  await soon(zoom).toBe("1.2")
  // A reload brings a new document without the zoom, so 1.2 afterwards shows that it was set
  // again. Zero steps then lead back to 1.
  await view.page.reload()
  await soon(zoom).toBe("1.2")
  app.zoomBy(0)
  await soon(zoom).toBe("1")
})
