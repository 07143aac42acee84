/*
 * Mounts the expandable frame in a browser around a paragraph of fixed height, and checks when the
 * button appears and how tall the frame becomes.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { UserMessageExpandableContent } from "./UserMessageExpandableContent.tsx"

/**
 * The first parent is the measured content, the second the frame whose `max-height` cuts it.
 */
const visible = () => page.getByText("Text").element().parentElement!.parentElement!.offsetHeight

it.each([
  { height: 400, isCut: false },
  { height: 401, isCut: true }
])("cuts a message of $height px: $isCut", async ({ height, isCut }) => {
  await mount(
    <UserMessageExpandableContent>
      <p style={{ height, margin: 0 }}>Text</p>
    </UserMessageExpandableContent>
  )
  // Polls, because the button appears only after the ResizeObserver has reported a height.
  await expect.poll(() => page.getByRole("button").elements().length).toBe(isCut ? 1 : 0)
})

it("shows a long message whole, and cuts it again", async () => {
  await mount(
    <UserMessageExpandableContent>
      <p style={{ height: 900, margin: 0 }}>Text</p>
    </UserMessageExpandableContent>
  )
  await page.getByRole("button", { name: "Show all" }).click()
  await expect.poll(visible).toBe(900)
  await page.getByRole("button", { name: "Show less" }).click()
  await expect.poll(visible).toBe(400)
})
