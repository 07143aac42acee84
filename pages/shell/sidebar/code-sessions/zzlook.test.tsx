/*
 * Draws the Sessions example in light and in dark, the dark one right to left, hovers a row and
 * saves a picture of each.
 */
import { expect, it, beforeAll } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import gallery from "../sidebar.gallery.tsx"
// Loading the lazy content beforehand keeps its import out of the tests' own waits.
beforeAll(() => import("./CodeSidebarContent.tsx"), 60_000)
const Example = gallery.examples.Sessions.Example
it.each(["light", "dark"] as const)("%s", async (theme) => {
  await page.viewport(700, 620)
  if (theme === "dark") document.documentElement.dir = "rtl"
  await mount(<Example />, theme)
  await expect.element(page.getByText("Of somebody else")).toBeVisible()
  await page.getByText("Change the staging").hover()
  await new Promise((r) => setTimeout(r, 1200))
  await page.screenshot({ path: `zz-${theme}.png` })
  document.documentElement.dir = "ltr"
}, 60_000)
