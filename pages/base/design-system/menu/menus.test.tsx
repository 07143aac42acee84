/*
 * Checks in a real browser that one content gives the same markup in a dropdown and in a context
 * menu. Each kind is mounted, opened with its own mouse button, read as HTML and removed again,
 * and the two results are compared at the end. On the way a disabled item is clicked by script,
 * which must reach no handler.
 */
import type { ReactNode } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoButton } from "../button/SivoButton.tsx"
import { mount } from "../gallery/mount.tsx"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "./SivoContextMenu.tsx"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuPortal,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuTrigger
} from "./SivoDropdownMenu.tsx"
import {
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuShortcut,
  SivoDropdownMenuSubTrigger
} from "./SivoDropdownMenuItems.tsx"

/**
 * Shared by both rounds and not reset between them, so the one check at the end covers both kinds.
 */
const onOff = vi.fn()

/**
 * `defaultOpen` brings the submenu up together with its menu, so no hovering is needed. The portal
 * placed by hand covers the case in which a dropdown's submenu content must not add another.
 */
const everyPart = (
  <>
    <SivoDropdownMenuLabel inset>Model</SivoDropdownMenuLabel>
    <SivoDropdownMenuRadioGroup value="large">
      <SivoDropdownMenuRadioItem value="large">Large</SivoDropdownMenuRadioItem>
    </SivoDropdownMenuRadioGroup>
    <SivoDropdownMenuCheckboxItem checked>Web search</SivoDropdownMenuCheckboxItem>
    <SivoDropdownMenuSeparator />
    <SivoDropdownMenuItem disabled onClick={onOff} onSelect={onOff}>
      Off
    </SivoDropdownMenuItem>
    <SivoDropdownMenuItem asChild description="In the browser">
      <a href="#guide">
        Guide<SivoDropdownMenuShortcut size="sm">F1</SivoDropdownMenuShortcut>
      </a>
    </SivoDropdownMenuItem>
    <SivoDropdownMenuSub defaultOpen>
      <SivoDropdownMenuSubTrigger>More</SivoDropdownMenuSubTrigger>
      <SivoDropdownMenuPortal>
        <SivoDropdownMenuSubContent>
          <SivoDropdownMenuItem>Less</SivoDropdownMenuItem>
        </SivoDropdownMenuSubContent>
      </SivoDropdownMenuPortal>
    </SivoDropdownMenuSub>
  </>
)

function InDropdown({ children }: { readonly children: ReactNode }) {
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton>Open</SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent>{children}</SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

function InContext({ children }: { readonly children: ReactNode }) {
  // The button has the same name as in the dropdown, so one query finds the trigger in either
  // round.
  return (
    <SivoContextMenu>
      <SivoContextMenuTrigger asChild>
        <SivoButton>Open</SivoButton>
      </SivoContextMenuTrigger>
      <SivoContextMenuContent>{children}</SivoContextMenuContent>
    </SivoContextMenu>
  )
}

it("draws one content alike in both kinds of menu", async () => {
  const drawn: string[] = []
  // `as const` keeps each entry a pair and the buttons as the literals "left" and "right". The
  // order counts: `drawn[0]` is the dropdown and `drawn[1]` the context menu.
  for (const [Menu, button] of [
    [InDropdown, "left"],
    [InContext, "right"]
  ] as const) {
    const unmount = await mount(<Menu>{everyPart}</Menu>)
    await userEvent.click(page.getByRole("button", { name: "Open" }), { button })
    // "Less" stands in the submenu, so once it is visible both menus are there to be read.
    await expect.element(page.getByRole("menuitem", { name: "Less" })).toBeVisible()
    ;(page.getByRole("menuitem", { name: "Off" }).element() as HTMLElement).click()
    // Generated ids differ from one mount to the next, so `id` and `aria-controls` are cut out:
    // `<div id="a" role="group">` becomes `<div role="group">`. `innerHTML` leaves out each menu's
    // own element, whose attributes are therefore not compared.
    drawn.push(
      [...document.querySelectorAll('[role="menu"]')]
        .map((menu) => menu.innerHTML.replaceAll(/ (id|aria-controls)="[^"]*"/g, ""))
        .join("\n")
    )
    // Otherwise the next round would find two "Open" buttons and read the old menus along with its
    // own.
    unmount()
  }
  // Shows that with `asChild` the link itself is the row, and that the comparison below is not
  // between two empty strings.
  expect(drawn[0]).toContain('<a href="#guide" role="menuitem"')
  expect(drawn[0]).toBe(drawn[1])
  expect(onOff).not.toHaveBeenCalled()
})
