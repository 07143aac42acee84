/*
 * Pulls the grip of a real drawer by two distances and checks that the short pull is undone and
 * the long one closes it. The drawer is controlled by `Prices`, so closing also proves that
 * `onOpenChange` reaches the owner.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoDrawer, SivoDrawerContent, SivoDrawerTitle } from "./SivoDrawer.tsx"

function Prices() {
  const [isOpen, setIsOpen] = useState(true)
  return (
    <SivoDrawer open={isOpen} onOpenChange={setIsOpen}>
      <SivoDrawerContent className="h-50">
        <SivoDrawerTitle>Prices</SivoDrawerTitle>
      </SivoDrawerContent>
    </SivoDrawer>
  )
}

const isPageBehind = () => document.documentElement.matches("[data-is-under-drawer]")

it("goes back when it is pulled a little, and closes when it is pulled down", async () => {
  await mount(<Prices />)
  const drawer = page.getByRole("dialog")
  const grip = page.getByRole("button", { name: "Close" })
  const top = () => drawer.element().getBoundingClientRect().top
  // Source and target are both the grip; the offset alone makes the distance, and `force` allows a
  // target point below the grip's own box.
  const pull = (by: number) =>
    userEvent.dragAndDrop(grip, grip, {
      force: true,
      sourcePosition: { x: 40, y: 8 },
      targetPosition: { x: 40, y: 8 + by }
    })
  // `h-50` is 200 pixels. Polling waits for the opening animation to end.
  await expect.poll(() => window.innerHeight - top()).toBe(200)
  expect(isPageBehind()).toBe(true)
  // A quarter of 200 is 50: a pull of 30 lies below it and goes back, one of 80 lies above and
  // closes.
  await pull(30)
  await expect.poll(() => window.innerHeight - top()).toBe(200)
  await pull(80)
  await expect.element(drawer).not.toBeInTheDocument()
  expect(isPageBehind()).toBe(false)
})
