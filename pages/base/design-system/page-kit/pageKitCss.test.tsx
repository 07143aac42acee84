/*
 * Builds the styles for small pieces of markup and checks them both as text and as a browser
 * applies them, inside a frame that the styles around it do not reach.
 */
import { expect, it, onTestFinished } from "vitest"
import { pageKitCss } from "./pageKitCss.ts"
import { baseStylesheet } from "./pageKitStylesheets.ts"

it("gives a page the classes that stand in it, and only those", async () => {
  const html = `<main class="p-3 bg-muted dark:p-5"><b class='text-blue-600 nonsense'>Milk</b></main>`
  const css = await pageKitCss(html)
  const frame = document.body.appendChild(document.createElement("iframe"))
  onTestFinished(() => frame.remove())
  frame.contentDocument!.documentElement.dataset["theme"] = "light"
  frame.contentDocument!.body.innerHTML = `<style>${css}</style>${html}`
  const main = getComputedStyle(frame.contentDocument!.querySelector("main")!)
  // `p-3` is 12px; 20px would mean that `dark:p-5` applied in the light theme.
  expect([main.padding, main.backgroundColor]).toEqual(["12px", "rgb(242, 240, 236)"])
  expect(getComputedStyle(frame.contentDocument!.querySelector("b")!).color).toContain("oklch")
  expect(css).not.toMatch(/nonsense|\.p-4/)
})

it("gives a page without such classes what all have", async () => {
  const css = await pageKitCss("<p>Milk</p>")
  expect(css.startsWith(`${baseStylesheet}\n`)).toBe(true)
  // Without a brace after the base styles, no rule was added.
  expect(css.slice(baseStylesheet.length)).not.toContain("{")
})
