/*
 * Runs the alert window in a test shell and answers its alerts by pressing buttons in the page.
 * AlertWindow gets a small app object whose openWindow keeps the window it opened, and shown and
 * press run scripts in that window's page. The page and its bridge script have to be built and
 * served before the first alert is raised. One test walks a single queue from step to step, so
 * each step relies on what the one before has settled.
 */
import { Effect, Layer, ManagedRuntime } from "effect"
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import type { App } from "#desktop-shell"
import { buildSmallPages } from "#scripts/buildApp.ts"
import { bundleScript } from "#scripts/scriptText.ts"
import { startTestShell } from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { ShellWindow } from "../../../desktop-shell/windows/ShellWindow.ts"
import { ChannelPort } from "../../../desktop-shell/wire/ChannelPort.ts"
import { build, DesktopApp } from "../../base/app/index.ts"
import { aDisplay } from "../shell/fixtures/fakeDesktop.ts"
import { MainWindow, serveSmallPages } from "../shell/index.ts"
import { AlertWindow } from "./AlertWindow.ts"

const folder = mkdtempSync(join(tmpdir(), "alerts-"))
const shell = startTestShell()
/**
 * Set again at each openWindow call, so the helpers below address the window that was opened last.
 */
let window: ShellWindow
const app = {
  channels: shell.channels,
  createPorts: () => ChannelPort.pair(),
  cursorPosition: async () => null,
  displayNearest: () => aDisplay(),
  openWindow: (options: Parameters<App["openWindow"]>[0]) => (window = shell.openWindow(options))
}
/** It has shown its first page. */
const mainWindow = { page: { once: (_event: string, listener: () => void) => listener() } }
/**
 * The layer is built at the first runPromise, not here, so beforeAll has finished its work by
 * then.
 */
const main = ManagedRuntime.make(
  AlertWindow.layer.pipe(
    Layer.provide([
      Layer.succeed(DesktopApp, app as unknown as App),
      Layer.succeed(MainWindow, {
        mainWindowState: { window: mainWindow }
      } as unknown as MainWindow["Service"])
    ])
  )
)

beforeAll(async () => {
  const [{ code }] = await Promise.all([
    bundleScript("bridge/smallWindow.ts"),
    buildSmallPages(folder)
  ])
  writeFileSync(join(folder, "smallWindow.js"), code)
  build.bridgeFolder = folder
  shell.addresses.addScheme("wendle")
  shell.channels.handle("i18n:get-locale", () => "en")
  serveSmallPages(shell.session, join(folder, "small-pages"))
})
afterAll(async () => {
  // The runtime goes before the shell that its window lives in, and the folder last, since the
  // shell serves pages from it.
  await main.dispose()
  await shell.close()
  rmSync(folder, { recursive: true })
})

const anAlert = {
  title: "Is your meeting still going on?",
  body: "Nobody has said anything.",
  isDismissable: true,
  actions: [{ id: "keep", label: "Keep recording" }]
}
/**
 * Undefined while no dialog is drawn, which lets waitFor simply try again.
 */
const shown = () => window.page.evaluate(`document.querySelector("[role=alertdialog]")?.ariaLabel`)
/**
 * Throws in the page if no button has this label. The label goes into the script as it is, so it
 * must not contain a double quote.
 */
const press = (label: string) =>
  window.page.evaluate(
    `[...document.querySelectorAll("button")].find((button) => (button.ariaLabel ?? button.textContent) === "${label}").click()`
  )

it("shows one alert after the other, hears the answers, and lets nobody wait when it dies", async () => {
  const alerts = await main.runPromise(Effect.service(AlertWindow))
  const first = alerts.raise(anAlert)
  // Raised while the first is open, so it waits in the queue until that one is settled.
  const second = alerts.raise({ ...anAlert, title: "The recording has ended" })
  await vi.waitFor(async () => expect(await shown()).toBe(anAlert.title), 10_000)
  await vi.waitFor(() => expect(window.isVisible()).toBe(true))
  await press("Keep recording")
  expect(await first.resolution).toEqual({ type: "action", actionId: "keep" })
  await vi.waitFor(async () => expect(await shown()).toBe("The recording has ended"), 5000)
  // The first alert is settled by now, so the second heads the queue, and it is the head that a
  // failure settles.
  await window.page.kill()
  expect(await second.resolution).toEqual({ type: "failed" })
  const third = alerts.raise(anAlert)
  await vi.waitFor(async () => expect(await shown()).toBe(anAlert.title), 10_000)
  await press("Dismiss")
  expect(await third.resolution).toEqual({ type: "dismissed" })
  await vi.waitFor(() => expect(window.isVisible()).toBe(false))
})
