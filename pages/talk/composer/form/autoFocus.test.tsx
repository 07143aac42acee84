/*
 * Checks in a real browser that a composer with auto focus, appearing while a popover is open,
 * neither closes it nor takes its focus. The page adds the composer 50 ms after the popover's
 * state changes.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { ChatInput } from "./ChatInput.tsx"

/** A page whose composer comes when its menu is open. */
function LatePage() {
  const [hasComposer, setHasComposer] = useState(false)
  return (
    <>
      <SivoPopover onOpenChange={() => setTimeout(() => setHasComposer(true), 50)}>
        <SivoPopoverTrigger>Account</SivoPopoverTrigger>
        <SivoPopoverContent aria-label="Account">Sign out</SivoPopoverContent>
      </SivoPopover>
      {hasComposer && <ChatInput hasAutoFocus onSubmit={() => true} />}
    </>
  )
}

it("leaves an open menu the focus when it comes late", async () => {
  await mount(<LatePage />)
  await userEvent.click(page.getByRole("button", { name: "Account" }))
  await expect.element(page.getByText("Sign out")).toBeVisible()
  // Without this wait, the checks below could pass before there is a composer at all.
  await expect.poll(() => document.querySelector("[contenteditable]")).not.toBeNull()
  // One more frame gives a late focus change the chance to happen before it is looked for.
  await new Promise(requestAnimationFrame)
  await expect.element(page.getByText("Sign out")).toBeVisible()
  expect(document.activeElement?.closest("[role=dialog]")).not.toBeNull()
})
