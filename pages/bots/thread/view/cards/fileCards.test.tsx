/*
 * Checks in a browser that a row of the file card hands its own path to onOpen, even when names
 * are the same.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { FileCards } from "./FileCards.tsx"

it("opens the document that was pressed, also where others have its name", async () => {
  const onOpen = vi.fn<(path: string) => void>()
  const paths = ["spring/prices.md", "autumn/prices.md"]
  await mount(
    <FileCards files={paths.map((path) => ({ name: "prices.md", path }))} onOpen={onOpen} />
  )
  // nth counts from 0, so this presses the autumn row.
  await page.getByRole("button", { name: "prices.md" }).nth(1).click()
  expect(onOpen.mock.calls).toEqual([["autumn/prices.md"]])
})
