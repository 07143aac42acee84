/*
 * Tries the clipboard and the theme in real pages of one test shell. Both tests share its session,
 * so whatever a test changes there lasts into the next one unless it is taken back.
 */
import { afterAll, expect, it } from "vitest"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import { PageClipboard } from "./PageClipboard.ts"

const shell = startTestShell()
afterAll(() => shell.close())

const png = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
  "base64"
)

it("copies text, markup and a picture at once", async () => {
  const clipboard = new PageClipboard(shell.session)
  await shell.openWindow().page.load(appOrigin)
  await clipboard.write({ text: "Größe", html: "<b>Größe</b>", png })
  const content = await clipboard.read()
  expect(content).toEqual({ text: "Größe", html: "<b>Größe</b>", png: expect.any(Buffer) })
  // Only the first eight bytes, the signature of a PNG, are compared, so a picture that was
  // encoded anew passes too.
  expect(content.png?.subarray(0, 8)).toEqual(png.subarray(0, 8))
})

it("shows a chosen theme in open pages and in new ones", async () => {
  const isDark = "matchMedia('(prefers-color-scheme: dark)').matches"
  const open = shell.openWindow().page
  await open.load(appOrigin)
  // Kept for the last check, since the system under the test may be dark or light.
  const systemIsDark = await open.evaluate(isDark)
  for (const theme of ["dark", "light"] as const) {
    shell.session.theme.show(theme)
    const added = shell.openWindow().page
    await added.load(appOrigin)
    const seen = [await open.evaluate(isDark), await added.evaluate(isDark)]
    expect(seen).toEqual([theme === "dark", theme === "dark"])
  }
  // With null no theme is chosen any more, and the open page follows the system again.
  shell.session.theme.show(null)
  expect(await open.evaluate(isDark)).toBe(systemIsDark)
})
